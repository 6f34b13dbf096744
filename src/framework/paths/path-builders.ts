type Paths<K extends string> = { readonly [Key in K]: string };

function createPathBuilder(folder: string, ending: string) {
  return <K extends string>(files: Record<K, string>): Paths<K> =>
    Object.fromEntries(Object.entries<string>(files).map(([key, file]) => [key, folder + file + ending])) as Paths<K>;
}

/** Pictures that aren't part of an atlas. The window that shows a picture also frees it. Some paths contain "{0}", which the caller replaces. */
export const buildPicturePaths = createPathBuilder('res/bigpic/', '.png');
/** Pictures of words and digits. */
export const buildLetteringPaths = createPathBuilder('res/bigpic/font/', '.png');
export const buildSoundPaths = createPathBuilder('res/audio/', '.mp3');
