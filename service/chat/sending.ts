/*
 * Describes the fields of a message as a plain object of validators, not as one `v.object`, so
 * that it can be spread among other arguments.
 */
import { v } from 'convex/values';

/**
 * Only the first four fields are required. The others depend on the file: a picture may have a
 * width and height, another file its text, a skipped one the reason.
 */
const attachment = v.object({
  id: v.string(),
  name: v.string(),
  size: v.number(),
  type: v.string(),
  storageId: v.optional(v.string()),
  url: v.optional(v.string()),
  width: v.optional(v.number()),
  height: v.optional(v.number()),
  text: v.optional(v.string()),
  skippedReason: v.optional(v.string()),
});

/** The arguments that a message has, whether it is sent now or queued. */
export const sending = {
  content: v.string(),
  attachments: v.optional(v.array(attachment)),
  integrations: v.optional(v.array(v.object({ serverId: v.string(), name: v.string() }))),
  skills: v.optional(v.array(v.object({ installId: v.string(), name: v.string() }))),
  codeTarget: v.optional(v.string()),
  options: v.object({
    routed: v.optional(v.boolean()),
    model: v.string(),
    search: v.boolean(),
    thinking: v.boolean(),
    effort: v.optional(v.string()),
    imageSearch: v.optional(v.boolean()),
    ui: v.optional(v.boolean()),
    media: v.optional(v.boolean()),
    python: v.optional(v.boolean()),
    progress: v.optional(v.boolean()),
    computer: v.optional(v.boolean()),
  }),
};
