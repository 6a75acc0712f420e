import { EVERYONE, keptValue, useKept } from '../kept-values';
import { record } from '../readers';
import { useOpenQuery } from './live-query';
import { query } from './reference';

const KEY = 'features';
const getFeatures = query('features:get');

/** What a deployment offers until its backend has said so. */
const DEFAULTS = {
  billing: true,
  search: true,
  memory: true,
  subscriptions: true,
  devices: false,
  cloud: false,
};

type DeploymentFeatures = typeof DEFAULTS;

const checkFeatures = (kept: unknown) => (Array.isArray(kept) ? undefined : (record(kept) ?? undefined));

/** What this deployment offers; until it has answered, what it said last. */
export function useDeploymentFeatures(): DeploymentFeatures {
  const answer = useOpenQuery(getFeatures, {});
  const live = answer instanceof Error ? undefined : answer;
  const features = useKept<unknown>(KEY, EVERYONE, live, checkFeatures);
  return { ...DEFAULTS, ...record(features) };
}

/** Whether people can link their computers here, as far as this phone knows. */
export const deploymentLinksComputers = () => record(keptValue(KEY, EVERYONE))?.devices === true;
