import { table } from '../backend/tables';

/** Where something stands in the person's library. */
type Listed = { createdAt: number; updatedAt?: number; threadId?: string; folderId?: string; favorite?: boolean };

type Document = Listed & { id: string; title: string; content: string; format: 'markdown' | 'code'; fileName?: string; language?: string; shortId: string; version: number };
type Page = Listed & { id: string; title: string; content: string; kind: 'inline' | 'full'; runtime?: 'react'; shortId: string; version: number; thumbs?: { light: string; dark: string } };

/** Things that replies make beside their text. */
export const documents = table<Document>('documents');
export const pages = table<Page>('pages');
