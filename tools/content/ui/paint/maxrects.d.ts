// The package names a script as its main file that Node cannot import; the module beside it works.
declare module 'maxrects-packer/dist/maxrects-packer.mjs' {
  export * from 'maxrects-packer';
}
