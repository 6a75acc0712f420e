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

/** What this deployment says that it offers; until it has answered, what it said last. Null when it can't say. */
function useHeard(): Record<string, unknown> | null | undefined {
  const answer = useOpenQuery(getFeatures, {});
  const hasFailed = answer instanceof Error;
  const features = useKept<unknown>(KEY, EVERYONE, hasFailed ? undefined : answer, checkFeatures);
  return features === undefined && !hasFailed ? undefined : record(features);
}

export const useDeploymentFeatures = (): DeploymentFeatures => ({ ...DEFAULTS, ...useHeard() });

/** Whether people can link their computers here. Undefined until this phone has heard of it. */
export function useLinksComputers(): boolean | undefined {
  const heard = useHeard();
  return heard === undefined ? undefined : { ...DEFAULTS, ...heard }.devices;
}

/** Whether people can link their computers here, as far as this phone knows. */
export const deploymentLinksComputers = () => record(keptValue(KEY, EVERYONE))?.devices === true;
