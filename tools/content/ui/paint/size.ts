/** Width and height written in a png or svg file. */
export function imageSize(file: Buffer): [number, number] {
  if (file.readUInt32BE(0) === 0x89504e47) return [file.readUInt32BE(16), file.readUInt32BE(20)];
  const head = file.toString('utf8', 0, 600);
  const number = (name: string) => Number(new RegExp(`<svg[^>]*\\s${name}="([\\d.]+)`).exec(head)?.[1]);
  const box = /viewBox="[\d.-]+[ ,]+[\d.-]+[ ,]+([\d.]+)[ ,]+([\d.]+)/.exec(head);
  return [number('width') || Number(box?.[1]) || 64, number('height') || Number(box?.[2]) || 64];
}
