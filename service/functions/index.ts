import { functionsOf } from '../backend/functions';
import { refuseLocked } from '../chat/locked';
import * as activity from './activity';
import * as admin from './admin';
import * as attachmentMarkdown from './attachmentMarkdown';
import * as appearanceAccount from './appearance/account';
import * as autumn from './autumn';
import * as billing from './billing';
import * as cloud from './cloud';
import * as codeLine from './codeLine';
import * as codeTasks from './codeTasks';
import * as codeDesk from './codeTasks/desk';
import * as computer from './computer';
import * as customSkills from './customSkills';
import * as desktopBuilds from './desktopBuilds';
import * as deviceSubscriptions from './deviceSubscriptions';
import * as devices from './devices';
import * as documents from './documents';
import * as features from './features';
import * as grantCodes from './grants/codes';
import * as grantRedeem from './grants/redeem';
import * as folders from './folders';
import * as homeSuggestionRows from './homeSuggestionRows';
import * as homeSuggestions from './homeSuggestions';
import * as html from './html';
import * as integrationAccounts from './integrationAccounts';
import * as integrationStore from './integrationStore';
import * as libraryBrowse from './library/browse';
import * as libraryIndexing from './library/indexing';
import * as libraryOrganize from './library/organize';
import * as libraryShare from './library/share';
import * as libraryUploads from './library/uploads';
import * as lockedThreads from './lockedThreads';
import * as mcpOAuthFlow from './mcpOAuthFlow';
import * as mcpServers from './mcpServers';
import * as measuredCards from './measured/cards';
import * as measuredPictures from './measured/pictures';
import * as memory from './memory';
import * as memoryIndex from './memoryIndex';
import * as messageQueue from './messageQueue';
import * as messages from './messages';
import * as modelFavorites from './modelFavorites';
import * as modelMode from './modelMode';
import * as models from './models';
import * as preferences from './preferences';
import * as projects from './projects';
import * as pullRequests from './pullRequests';
import * as push from './push';
import * as replyContinue from './replyContinue';
import * as sandboxRuns from './sandbox/runs';
import * as secureInput from './secureInput';
import * as skillStore from './skillStore';
import * as slotActions from './slotActions';
import * as slotCodes from './slotCodes';
import * as slots from './slots';
import * as steering from './steering';
import * as storePicks from './storePicks';
import * as subscriptions from './subscriptions';
import * as threads from './threads';
import * as uiState from './uiState';
import * as usageLimits from './usageLimits';
import * as userContext from './userContext';
import * as userMemory from './userMemory';
import * as versionHistory from './versions/history';
import * as voice from './voice';
import * as voiceInput from './voiceInput';
import * as zeroRetention from './zeroRetention';

/** Every function of the backend. A module's name here is the one that the app calls it by. */
export const functions = refuseLocked(functionsOf({
  activity,
  admin,
  'appearance.account': appearanceAccount,
  attachmentMarkdown,
  autumn,
  billing,
  cloud,
  codeLine,
  codeTasks,
  'codeTasks.desk': codeDesk,
  computer,
  customSkills,
  desktopBuilds,
  deviceSubscriptions,
  devices,
  documents,
  features,
  'grants.codes': grantCodes,
  'grants.redeem': grantRedeem,
  folders,
  homeSuggestionRows,
  homeSuggestions,
  html,
  integrationAccounts,
  integrationStore,
  'library.browse': libraryBrowse,
  'library.indexing': libraryIndexing,
  'library.organize': libraryOrganize,
  'library.share': libraryShare,
  'library.uploads': libraryUploads,
  lockedThreads,
  mcpOAuthFlow,
  mcpServers,
  'measured.cards': measuredCards,
  'measured.pictures': measuredPictures,
  memory,
  memoryIndex,
  messageQueue,
  messages,
  modelFavorites,
  modelMode,
  models,
  preferences,
  projects,
  pullRequests,
  push,
  replyContinue,
  'sandbox.runs': sandboxRuns,
  secureInput,
  skillStore,
  slotActions,
  slotCodes,
  slots,
  steering,
  storePicks,
  subscriptions,
  threads,
  uiState,
  usageLimits,
  userContext,
  userMemory,
  'versions.history': versionHistory,
  voice,
  voiceInput,
  zeroRetention,
}));
