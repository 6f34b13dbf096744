type Paths<K extends string> = { readonly [Key in K]: string };

function family(folder: string, ending: string) {
  return <K extends string>(files: Record<K, string>): Paths<K> =>
    Object.fromEntries(Object.entries<string>(files).map(([key, file]) => [key, folder + file + ending])) as Paths<K>;
}

/** Pictures that aren't part of an atlas. The window that shows a picture also frees it. Some paths contain "{0}", which the caller replaces. */
export const bigPictures = family('res/bigpic/', '.png');
/** Pictures of words and digits. */
export const lettering = family('res/bigpic/font/', '.png');
export const sounds = family('res/audio/', '.mp3');
