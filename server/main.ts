import { join } from 'node:path';
import { startServer } from './start.ts';

const { PORT = '8080', HOST, SAVE_FOLDER = join(import.meta.dirname, '../.save'), LOGIN_SIGN_WORD, DEBUG_COMMANDS } = process.env;

const server = await startServer({ port: Number(PORT), host: HOST, folder: SAVE_FOLDER, signWord: LOGIN_SIGN_WORD, debug: DEBUG_COMMANDS !== 'off', guide: true });

// `tools/run.mjs` passes signals on, so this process gets one twice if the shell or the system has sent it to both.
let ending: Promise<void> | undefined;
for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.on(signal, () => void (ending ??= server.stop().then((saved) => process.exit(saved ? 0 : 1))));
}

// Printed last: whoever reads this may end the server at once.
console.log(`game server: http://${server.address}/  operator commands: http://${server.operator}/`);
