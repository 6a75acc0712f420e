/*
 * Stores the skills that a person writes, through one shared store that handles listing, adding,
 * changing and removing.
 */
import { v } from 'convex/values';

import { mutation, query } from '../backend/functions';
import { newId } from '../backend/tables';
import { ownSkills } from '../store/installed';

/**
 * Leaves out the instructions, which `listSkills` includes.
 */
export const listNames = query({}, ({ db }) => ownSkills.all(db).map(({ id, name, description }) => ({ id, name, description })));
export const listSkills = query({}, ({ db }) => ownSkills.all(db));

const fields = { name: v.string(), instructions: v.string() };

/**
 * A new skill starts enabled, with an empty description if none is given.
 */
export const addSkill = mutation({ ...fields, description: v.optional(v.string()) }, ({ db }, { description = '', ...skill }) =>
  ownSkills.put(db, { ...skill, description, id: newId(), enabled: true }),
);

/**
 * Can't switch a skill on or off, as `enabled` isn't among its arguments.
 */
export const updateSkill = mutation({ ...fields, id: v.string(), description: v.string() }, ({ db }, { id, ...skill }) => {
  if (!ownSkills.change(db, id, skill)) throw new Error('Skill not found');
});

export const setSkillEnabled = mutation({ id: v.string(), enabled: v.boolean() }, ({ db }, { id, enabled }) => void ownSkills.change(db, id, { enabled }));

export const removeSkill = mutation({ id: v.string() }, ({ db }, { id }) => ownSkills.remove(db, id));
