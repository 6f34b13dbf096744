/** The page shows itself in a frame of a phone's size: without `phone` it is the shelf around that frame. */
const query = new URLSearchParams(location.search);
if (query.has('phone')) void import('./phone.ts').then((m) => m.startPhone(query));
else void import('./shelf.ts').then((m) => m.startShelf());
