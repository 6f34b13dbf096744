import { version } from './settings.ts';

/** The answer of the server-update endpoint. Unknown keys are ignored. */
export interface ServerUpdate {
  version: string;
  cdn: string;
  /** Switches: "key=value;key=value". */
  extension: string;
  reviewVersion: string;
  server: string;
  reviewServer: string;
}

const TABLES_DIR = 'res/config_data/';
const REVIEW_TABLES_DIR = 'res/config_data/copy_right/';

const REVIEW_IDS = new Map<number, number>();
for (const pet of [1, 5, 10, 14, 21, 23, 25, 32, 52, 58]) for (const series of [101000, 107000]) REVIEW_IDS.set(series + pet, series + pet + 800_000);
for (const item of [201001, 201002, 201003, 201004, 204007]) REVIEW_IDS.set(item, item + 9_000_000);

/** The part of a UI component that `uiCopyright` uses. */
interface Reviewable {
  name: string;
  getController?(name: string): { selectedIndex: number } | null;
  getChild?(name: string): unknown;
}

/**
 * Chooses between the main edition of the content and the review edition, which the app stores' reviewers see.
 * `reviewVersion` in the server's answer is the client version that is under review.
 */
export class CopyrightMgr {
  private static instance: CopyrightMgr | null = null;
  svrData: ServerUpdate | null = null;
  private _isCopyright = false;

  static getInstance(): CopyrightMgr {
    return (this.instance ??= new CopyrightMgr());
  }

  /** Whether this client shows the review edition. */
  get isCopyright(): boolean {
    return this._isCopyright && this.isVersion();
  }
  set isCopyright(on: boolean) {
    this._isCopyright = on;
  }

  /** Whether this is the client version under review. True also if the server names no version. */
  isVersion(): boolean {
    return !this.svrData?.reviewVersion || this.svrData.reviewVersion === version.GameVer;
  }

  /** Returns the value of a switch. If a key occurs twice, the first one counts. */
  getExtension(extension: string, key: string): string {
    for (const pair of extension.split(';')) {
      const [name, value] = pair.split('=');
      if (name === key) return value ?? '';
    }
    return '';
  }

  configUrl(path: string): string {
    if (!this.isCopyright || !path.startsWith(TABLES_DIR) || path.startsWith(REVIEW_TABLES_DIR)) return path;
    return REVIEW_TABLES_DIR + path.slice(TABLES_DIR.length);
  }

  /** Returns the id that replaces this pet or item in the review edition. In the main edition, returns `id` itself. */
  copyright(id: number): number {
    return (this.isCopyright && REVIEW_IDS.get(id)) || id;
  }

  /** Whether the id belongs to the review edition. */
  isCopyrightItem(id: number): boolean {
    return String(id).startsWith('9');
  }

  /** In the review edition, sets the controller `copyright` of a component, its frame and the frame's label to page 1. */
  uiCopyright(component: Reviewable | null | undefined): void {
    if (!this.isCopyright || !component?.getController) return;
    const page = component.getController('copyright');
    if (page) page.selectedIndex = 1;
    this.uiCopyright(component.getChild?.('frame') as Reviewable | null);
    if (component.name === 'frame') this.uiCopyright(component.getChild?.('label') as Reviewable | null);
  }
}
