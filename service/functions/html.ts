import { v } from 'convex/values';

import { query } from '../backend/functions';
import { pages } from '../chat/artifacts';
import { tailOf } from '../chat/making';

const htmlId = v.string();

export const getHtmlArtifact = query({ htmlId }, ({ db }, args) => db.get(pages, args.htmlId) ?? null);

/** The last lines of a page, also while it is being written. */
export const getHtmlTail = query({ htmlId, lines: v.number() }, ({ db }, args) => tailOf(db.get(pages, args.htmlId), args.lines));
