import { v } from 'convex/values';

import { query } from '../backend/functions';
import { pages } from '../chat/artifacts';

export const getHtmlArtifact = query({ htmlId: v.string() }, ({ db }, { htmlId }) => db.get(pages, htmlId) ?? null);
