/*
 * Starts the local service from command-line flags, with environment variables as fallback for
 * port and host, and reports a failed start on the error stream.
 */
import { parseArgs } from 'node:util';

import { startService } from './server';

const { values } = parseArgs({
  options: { port: { type: 'string' }, host: { type: 'string' }, static: { type: 'string' }, proxy: { type: 'string' } },
});

/**
 * The flag wins over `PORT`, and 4400 is used when neither is given.
 */
const port = Number(values.port ?? process.env.PORT ?? 4400);

startService({ port, host: values.host ?? process.env.KORVU_HOST, staticDir: values.static, proxyTo: values.proxy }).then(
  ({ url }) => {
    // Whoever has named the port knows the address already.
    if (!Number(values.port)) console.log(url);
  },
  (error: NodeJS.ErrnoException) => {
    console.error(error.code === 'EADDRINUSE' ? `Port ${port} is in use.` : `The local service could not start: ${error.message}`);
    process.exitCode = 1;
  },
);
