type Init = { init(): void };

/** What the login page needs; everything else comes in a chunk of its own while the player is there. */
const first = import.meta.glob<Init>(['../sdk/init.ts', '../login/init.ts'], { eager: true });

export function initLogin(): void {
  for (const feature of Object.values(first)) feature.init();
}

let game: Promise<void> | null = null;

/** Loads the game's code once; a failed load is tried again by the next call. */
export function gameReady(): Promise<void> {
  game ??= import('./game.ts').then((g) => g.initGame()).catch((error: unknown) => {
    game = null;
    // A script that can't be read stays so for this page: `index.html` opens it anew.
    if (error instanceof SyntaxError) dispatchEvent(new Event('damagedscript'));
    else void isReplaced().then((gone) => gone && location.reload());
    throw error;
  });
  return game;
}

/** A new version of the page is there, and the scripts of this one may be gone. */
async function isReplaced(): Promise<boolean> {
  const own = document.querySelector('script[type=module]')?.getAttribute('src') ?? '';
  const page = await fetch(location.href, { cache: 'no-cache' }).catch(() => null);
  return !!page?.ok && !(await page.text()).includes(own);
}
