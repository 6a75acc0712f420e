import { createHash } from 'node:crypto';
import type { ServerResponse } from 'node:http';

import { HttpError } from './http';

/** Has none, so that what stands for a missing icon can be seen, too. */
const WITHOUT_ICON = /^example\./;

/** Stands for the service that knows the icons of web sites: each host has a colour of its own. */
export function serveSiteIcon({ pathname }: URL, response: ServerResponse): void {
  const host = /^\/ip3\/(.+)\.ico$/.exec(pathname)?.[1];
  if (!host || WITHOUT_ICON.test(host)) throw new HttpError(404, 'This site has no icon.');
  const hue = createHash('sha1').update(host).digest().readUInt16BE() % 360;
  response.writeHead(200, { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'public, max-age=86400' });
  response.end(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 16 16"><path fill="hsl(${hue} 60% 45%)" d="M0 0h16v16H0z"/><circle cx="8" cy="8" r="3.5" fill="#fff"/></svg>`);
}
