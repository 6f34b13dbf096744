import { tableFiles } from '@/config/index.ts';
import { loader } from '@/platform/load/loader.ts';

// With `?tables` in the address, the page lists every data table with its number of rows in both editions.

async function countRows(path: string): Promise<string> {
  try {
    const { _Datas } = (await loader.read(`res/config_data/${path}`, 'json')) as { _Datas: object };
    return String(Object.keys(_Datas).length);
  } catch {
    return '-';
  }
}

const box = document.createElement('pre');
box.id = 'log';
box.style.cssText = 'bottom: 0; background: #000';
document.body.append(box);
const formatLine = (file: string, main: string, review: string) => `${main.padStart(6)} ${review.padStart(6)}  ${file}`;
const linePromises = tableFiles.map(async (file) => formatLine(file, await countRows(file), await countRows(`copy_right/${file}`)));
box.textContent = [formatLine(`${tableFiles.length} tables`, 'main', 'review'), ...(await Promise.all(linePromises))].join('\n');
