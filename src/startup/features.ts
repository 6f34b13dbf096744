type Init = { init(): void };

/** Features that the login page needs. All others are in a separate chunk, which loads while the player is on that page. */
const first = import.meta.glob<Init>(['../sdk/init.ts', '../login/init.ts'], { eager: true });

export function initLogin(): void {
  for (const feature of Object.values(first)) feature.init();
}

let gamePromise: Promise<void> | null = null;
let hasLoadFailed = false;

/** Loads the game's code once; a failed load is tried again by the next call. */
export function loadGame(): Promise<void> {
  gamePromise ??= import('./game.ts').then((g) => g.initGame()).catch((error: unknown) => {
    gamePromise = null;
    // The browser won't read a damaged script again for this page, so `index.html` reloads the page.
    if (error instanceof SyntaxError) dispatchEvent(new Event('damagedscript'));
    else void reloadIfOutdated(hasLoadFailed);
    hasLoadFailed = true;
    throw error;
  });
  return gamePromise;
}

/**
 * Called when the game's code couldn't be loaded. If the server has a new version of the page, the page is reloaded.
 * If not, a second failure is treated as a damaged script, because many browsers never request an interrupted script again.
 */
async function reloadIfOutdated(isSecondTry: boolean): Promise<void> {
  const own = document.querySelector('script[type=module]')?.getAttribute('src') ?? '';
  const page = await fetch(location.href, { cache: 'no-cache' }).catch(() => null);
  if (!page?.ok) return;
  if (!(await page.text()).includes(own)) location.reload();
  else if (isSecondTry) dispatchEvent(new Event('damagedscript'));
}
