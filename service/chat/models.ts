/**
 * Builds the list of models when the module loads and answers whether one of them makes images.
 * The entries of MODELS are written out, while those of MORE are short rows from which the slug,
 * dates and capabilities are derived. For a slug, accents are split off and dropped and spaces
 * become hyphens, so "Café Labs/Crème" turns into "cafe-labs/creme". A row without levels can't
 * reason, but one with an empty list can and merely offers no levels to choose from, as Ripple 7
 * does.
 */
const mark = (shape: string) => `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24" fill="currentColor">${shape}</svg>`;

/**
 * Like the other logo made with mark, it fills with currentColor and so takes the text colour
 * around it when it is inlined.
 */
const HERON = mark('<path d="M4 20c6-1 8-5 8-9 0-4 3-7 8-7-3 1-4 3-4 6 0 6-4 10-12 10z"/>');
const KILN = mark('<path d="M12 2 3 9v13h6v-6a3 3 0 0 1 6 0v6h6V9z"/>');
/** Logos as their makers draw them: with a style sheet, in colours, in outlines. */
const MOSS = '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24"><style>.a{fill:#3a7d44}</style><path class="a" d="M12 2a10 10 0 1 0 10 10A10 10 0 0 0 12 2zm0 5a5 5 0 1 1-5 5 5 5 0 0 1 5-5z"/></svg>';
/**
 * The lines have a stroke colour of their own and no fill, so this logo keeps its blue whatever
 * the text colour is.
 */
const TARN = '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24" fill="none"><path d="M3 9c3-3 6 3 9 0s6 3 9 0M3 15c3-3 6 3 9 0s6 3 9 0" stroke="#0af" stroke-width="2.5"/></svg>';
/**
 * The path element is never closed, which makes this malformed as XML. Keep it that way: it is the
 * logo below that can't be drawn.
 */
const DAMAGED = '<svg viewBox="0 0 24 24"><path d="M1 1h22v22H1z"></svg>';

/**
 * Sets the entries of MORE one day apart, newest first. Months count from 0 in Date.UTC, so the
 * first is dated 1 September 2025 and the ninth 24 August.
 */
const DAY = 86_400_000;

/** More of the catalog, so that makers get headings of their own. One has a logo that can't be drawn, one has none. */
const MORE = [
  { company: 'Moss', name: 'Fern Large', iconSvg: MOSS, levels: ['none', 'minimal', 'low', 'medium', 'high', 'xhigh'] },
  { company: 'Moss', name: 'Fern Small', iconSvg: MOSS, levels: ['on'] },
  { company: 'Moss', name: 'Fern Small Preview With an Uncommonly Long Name', iconSvg: MOSS },
  { company: 'Tarn', name: 'Ripple 7', iconSvg: TARN, levels: [] },
  { company: 'Tarn', name: 'Ripple 7 Instant', iconSvg: TARN },
  { company: 'Café Labs', name: 'Crème', iconSvg: DAMAGED },
  { company: 'Plover', name: 'Plover One' },
  { company: 'Kiln', name: 'Ember Grand', iconSvg: KILN, levels: ['low', 'high', 'max'] },
  { company: 'Heron', name: 'Wade 3 Swift', iconSvg: HERON, levels: ['none', 'low'] },
].map(({ company, name, iconSvg, levels }, place) => ({
  slug: `${company}/${name}`.normalize('NFD').replace(/[\u0300-\u036f]/g, '').toLowerCase().replaceAll(' ', '-'),
  displayName: name,
  modelName: `${company} ${name}`,
  company,
  iconSvg,
  createdAt: Date.UTC(2025, 8, 1) - place * DAY,
  capabilities: { vision: place % 2 === 0, files: place % 3 === 0, reasoning: levels !== undefined, reasoningLevels: levels, imageOutput: false },
}));

/** The catalog: some models think, some do not, and one paints. */
export const MODELS = [
  {
    slug: 'heron/wade-3',
    displayName: 'Wade 3',
    modelName: 'Heron Wade 3',
    company: 'Heron',
    iconSvg: HERON,
    createdAt: Date.UTC(2026, 2, 4),
    capabilities: { vision: true, files: true, reasoning: true, reasoningLevels: ['none', 'low', 'medium', 'high'], imageOutput: false },
  },
  {
    slug: 'heron/wade-2',
    displayName: 'Wade 2',
    modelName: 'Heron Wade 2',
    company: 'Heron',
    iconSvg: HERON,
    legacy: true,
    createdAt: Date.UTC(2025, 4, 20),
    capabilities: { vision: true, files: false, reasoning: true, reasoningLevels: ['low', 'high'], imageOutput: false },
  },
  {
    slug: 'kiln/ember-mini',
    displayName: 'Ember Mini',
    modelName: 'Kiln Ember Mini',
    company: 'Kiln',
    iconSvg: KILN,
    createdAt: Date.UTC(2026, 0, 15),
    capabilities: { vision: false, files: true, reasoning: false, imageOutput: false },
  },
  {
    slug: 'kiln/glaze',
    displayName: 'Glaze',
    modelName: 'Kiln Glaze',
    company: 'Kiln',
    iconSvg: KILN,
    createdAt: Date.UTC(2025, 10, 2),
    capabilities: { vision: true, files: false, reasoning: false, imageOutput: true },
  },
  ...MORE,
];

/**
 * The slug must match exactly, and an unknown one gives false. Entries of MORE have imageOutput
 * off, so kiln/glaze is the one that gives true.
 */
export const paints = (model: string) => MODELS.some(({ slug, capabilities }) => slug === model && capabilities.imageOutput);
