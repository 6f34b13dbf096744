/** This page is loaded twice: as the gallery (`shelf.ts`), and with `phone` in its query as the frame in it that shows a component. */
const query = new URLSearchParams(location.search);
if (query.has('phone')) void import('./phone.ts').then((m) => m.startPhone(query));
else void import('./shelf.ts').then((m) => m.startGallery());

// Changed windows are replaced without a reload: Vite waits for this promise before it reloads, and the promise never resolves.
import.meta.hot?.on('vite:beforeFullReload', ({ triggeredBy }) => (triggeredBy === 'windows' ? new Promise<void>(() => {}) : undefined));
