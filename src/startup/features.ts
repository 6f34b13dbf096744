type Init = { init(): void };

/** What the login page needs; everything else comes in a chunk of its own while the player is there. */
const first = import.meta.glob<Init>(['../sdk/init.ts', '../login/init.ts'], { eager: true });

export function initLogin(): void {
  for (const feature of Object.values(first)) feature.init();
}

let game: Promise<void> | null = null;
let hasFailed = false;

/** Loads the game's code once; a failed load is tried again by the next call. */
export function gameReady(): Promise<void> {
  game ??= import('./game.ts').then((g) => g.initGame()).catch((error: unknown) => {
    game = null;
    // A script that can't be read stays so for this page: `index.html` opens it anew.
    if (error instanceof SyntaxError) dispatchEvent(new Event('damagedscript'));
    else void openedAnew(hasFailed);
    hasFailed = true;
    throw error;
  });
  return game;
}

/** The line is there, but the code doesn't come: it may be gone with a new version, and many browsers never ask again for a script that once broke off. */
async function openedAnew(isSecondTry: boolean): Promise<void> {
  const own = document.querySelector('script[type=module]')?.getAttribute('src') ?? '';
  const page = await fetch(location.href, { cache: 'no-cache' }).catch(() => null);
  if (!page?.ok) return;
  if (!(await page.text()).includes(own)) location.reload();
  else if (isSecondTry) dispatchEvent(new Event('damagedscript'));
}
