/** The page shows itself in a frame of a phone's size: without `phone` it is the shelf around that frame. */
const query = new URLSearchParams(location.search);
if (query.has('phone')) void import('./phone.ts').then((m) => m.startPhone(query));
else void import('./shelf.ts').then((m) => m.startShelf());

// Changed windows are exchanged where they stand: a reload waits for this answer, which never comes.
import.meta.hot?.on('vite:beforeFullReload', ({ triggeredBy }) => (triggeredBy === 'windows' ? new Promise<void>(() => {}) : undefined));
