// Node can't import the script that the package names as its main file, but the module beside it works.
declare module 'maxrects-packer/dist/maxrects-packer.mjs' {
  export * from 'maxrects-packer';
}
