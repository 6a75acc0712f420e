import { agents } from './agents';
import { calc } from './calc';
import { chart } from './chart';
import { code } from './code';
import { codeAction } from './code-action';
import { command } from './command';
import { computer } from './computer';
import { document } from './document';
import { fetch } from './fetch';
import { file } from './file';
import { fileChange } from './file-change';
import { history } from './history';
import { html } from './html';
import { image } from './image';
import { imageSearch } from './image-search';
import { integrationSuggestion } from './integration-suggestion';
import { mcp } from './mcp';
import { memory } from './memory';
import { plan } from './plan';
import { presented } from './presented';
import { projectSuggestion } from './project-suggestion';
import { python } from './python';
import { question } from './question';
import { search } from './search';
import { skill } from './skill';
import { steer } from './steer';
import { theme } from './theme';
import { thought } from './thought';
import { weather } from './weather';
import { work } from './work';

/** What an assistant can do while it answers, by the name that the backend records. */
export const STEP_KINDS = {
  agents,
  calc,
  chart,
  code,
  codeAction,
  command,
  computer,
  document,
  fetch,
  file,
  fileChange,
  history,
  html,
  image,
  imageSearch,
  integrationSuggestion,
  mcp,
  memory,
  plan,
  presented,
  projectSuggestion,
  python,
  question,
  search,
  skill,
  steer,
  theme,
  thought,
  weather,
  work,
};
