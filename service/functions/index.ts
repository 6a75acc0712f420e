import { functionsOf } from '../backend/functions';
import * as activity from './activity';
import * as admin from './admin';
import * as appearanceAccount from './appearance/account';
import * as billing from './billing';
import * as codeLine from './codeLine';
import * as codeTasks from './codeTasks';
import * as codeDesk from './codeTasks/desk';
import * as computer from './computer';
import * as devices from './devices';
import * as documents from './documents';
import * as features from './features';
import * as grantCodes from './grants/codes';
import * as grantRedeem from './grants/redeem';
import * as folders from './folders';
import * as homeSuggestionRows from './homeSuggestionRows';
import * as homeSuggestions from './homeSuggestions';
import * as html from './html';
import * as measuredCards from './measured/cards';
import * as measuredPictures from './measured/pictures';
import * as messageQueue from './messageQueue';
import * as messages from './messages';
import * as modelMode from './modelMode';
import * as models from './models';
import * as push from './push';
import * as replyContinue from './replyContinue';
import * as sandboxRuns from './sandbox/runs';
import * as steering from './steering';
import * as subscriptions from './subscriptions';
import * as threads from './threads';
import * as uiState from './uiState';
import * as userContext from './userContext';

/** Every function of the backend. A module's name here is the one that the app calls it by. */
export const functions = functionsOf({
  activity,
  admin,
  'appearance.account': appearanceAccount,
  billing,
  codeLine,
  codeTasks,
  'codeTasks.desk': codeDesk,
  computer,
  devices,
  documents,
  features,
  'grants.codes': grantCodes,
  'grants.redeem': grantRedeem,
  folders,
  homeSuggestionRows,
  homeSuggestions,
  html,
  'measured.cards': measuredCards,
  'measured.pictures': measuredPictures,
  messageQueue,
  messages,
  modelMode,
  models,
  push,
  replyContinue,
  'sandbox.runs': sandboxRuns,
  steering,
  subscriptions,
  threads,
  uiState,
  userContext,
});
