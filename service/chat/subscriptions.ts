/*
 * Lays stored changes over a fixed list of plans. Reading goes through `plansOf`, which takes the
 * stored plan of a provider where there is one. `changePlan` starts from that same view and stores
 * the whole merged plan, so a later change builds on the earlier ones.
 */
import { table, type Reader, type Writer } from '../backend/tables';

type Login = { status: string; url?: string; code?: string; answered?: boolean; error?: string };

/** A plan or key of a model maker, as the app gets it. */
type Plan = {
  provider: string;
  name: string;
  tool: string;
  maker: string;
  state: string;
  /** "key", "code" or "device": how one connects it. */
  connect: string;
  plan?: string;
  hint?: string;
  models: { id: string; name: string; images: boolean; efforts: string[] }[];
  login?: Login;
  device?: { id: string; name: string };
  checkedAt?: number;
  keyPage?: string;
  keyLooksLike?: string;
};

/**
 * The id comes from the name: "Fern Large" becomes `fern-large`. Accents stay, so "Crème" becomes
 * `crème`.
 */
const modelsOf = (...names: string[]) => names.map((name) => ({ id: name.toLowerCase().replaceAll(' ', '-'), name, images: false, efforts: ['low', 'high'] }));

/**
 * `provider` is the key for lookups and for stored rows, so it must be unique; one maker can have
 * two entries, as `tarn` and `tarn-key` show. The order here is the order in which `plansOf` gives
 * them.
 */
const PLANS: readonly Plan[] = [
  {
    provider: 'heron',
    name: 'Heron Plus',
    tool: 'Heron Code',
    maker: 'Heron',
    state: 'ready',
    connect: 'code',
    plan: 'Plus',
    checkedAt: Date.now(),
    models: [
      { id: 'wade-3', name: 'Wade 3', images: true, efforts: ['low', 'medium', 'high'] },
      { id: 'wade-3-swift', name: 'Wade 3 Swift', images: true, efforts: [] },
    ],
  },
  { provider: 'moss', name: 'Moss Studio', tool: 'Moss Desk', maker: 'Moss', state: 'none', connect: 'device', models: modelsOf('Fern Large') },
  { provider: 'tarn', name: 'Tarn Current', tool: 'Tarn Line', maker: 'Tarn', state: 'none', connect: 'code', models: modelsOf('Ripple 7') },
  { provider: 'plover', name: 'Plover Club', tool: 'Plover Shell', maker: 'Plover', state: 'expired', connect: 'code', models: modelsOf('Plover One') },
  {
    provider: 'cafe',
    name: 'Café Labs Team',
    tool: 'Café Bench',
    maker: 'Café Labs',
    state: 'expired',
    connect: 'code',
    device: { id: 'studio', name: 'Studio Mac' },
    plan: 'Team',
    models: modelsOf('Crème'),
  },
  {
    provider: 'kiln-key',
    name: 'Kiln',
    tool: 'Kiln',
    maker: 'Kiln',
    state: 'none',
    connect: 'key',
    keyPage: 'https://kiln.example/keys',
    keyLooksLike: 'kiln-',
    models: modelsOf('Ember Grand'),
  },
  { provider: 'tarn-key', name: 'Tarn', tool: 'Tarn', maker: 'Tarn', state: 'expired', connect: 'key', hint: '9f3a', models: modelsOf('Ripple 7') },
];

/** Only what has changed is kept. */
const changes = table<{ id: string; plan: Plan }>('subscriptions');

/**
 * A stored plan replaces the built-in one whole, not field by field.
 */
export const plansOf = (db: Reader): Plan[] => PLANS.map((plan) => db.get(changes, plan.provider)?.plan ?? plan);

/**
 * An unknown provider throws, which also keeps `changePlan` from storing a row that `plansOf`
 * would never read.
 */
export function planOf(db: Reader, provider: string): Plan {
  const plan = plansOf(db).find((one) => one.provider === provider);
  if (!plan) throw new Error(`There is no provider ${provider}`);
  return plan;
}

/**
 * The merge is shallow: a new `login` replaces the old one entirely, and `{ login: undefined }`
 * clears it.
 */
export const changePlan = (db: Writer, provider: string, fields: Partial<Plan>): void =>
  db.replace(changes, { id: provider, plan: { ...planOf(db, provider), ...fields } });
