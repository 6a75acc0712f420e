import { v } from 'convex/values';

import { query } from '../backend/functions';
import { documents } from '../chat/artifacts';

export const getDocument = query({ documentId: v.string() }, ({ db }, { documentId }) => db.get(documents, documentId) ?? null);
