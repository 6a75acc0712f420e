/*
 * Lists the skills on offer and manages the installed ones. Two ids are in play: skillId names the
 * skill in SKILLS, while the installation has an id of its own, which clients see as installId and
 * pass back to switch or remove it.
 */
import { v } from 'convex/values';

import { action, mutation, query } from '../backend/functions';
import { newId } from '../backend/tables';
import { takeTime } from '../backend/take-time';
import { skills } from '../store/installed';
import { SKILLS } from '../store/shelves';

export const listStore = query({}, ({ db }) => {
  const installed = new Set(skills.all(db).map(({ skillId }) => skillId));
  return SKILLS.map((skill) => ({ ...skill, installed: installed.has(skill.id) }));
});

export const listInstalled = query({}, ({ db }) => skills.all(db).map(({ id, skillId: _, ...skill }) => ({ ...skill, installId: id })));

export const install = action({ id: v.string() }, async (ctx, { id }) => {
  // The wait comes before the transaction, so the duplicate check and the write below happen
  // together on current rows.
  await takeTime(ctx, 800);
  ctx.transact(({ db }) => {
    const skill = SKILLS.find((one) => one.id === id);
    if (!skill) throw new Error('Skill not found');
    // Installing a skill twice is no error; the existing installation stays as it is, even if it
    // is switched off.
    if (skills.all(db).some(({ skillId }) => skillId === id)) return;
    skills.put(db, { id: newId(), skillId: id, name: skill.name, description: skill.description, enabled: true });
  });
});

export const setInstallEnabled = mutation({ installId: v.string(), enabled: v.boolean() }, ({ db }, { installId, enabled }) => void skills.change(db, installId, { enabled }));

export const uninstall = mutation({ installId: v.string() }, ({ db }, { installId }) => skills.remove(db, installId));
