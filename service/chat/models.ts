const mark = (shape: string) => `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24" fill="currentColor">${shape}</svg>`;

const HERON = mark('<path d="M4 20c6-1 8-5 8-9 0-4 3-7 8-7-3 1-4 3-4 6 0 6-4 10-12 10z"/>');
const KILN = mark('<path d="M12 2 3 9v13h6v-6a3 3 0 0 1 6 0v6h6V9z"/>');

/** The catalog: two that think, one that does not, and one that paints. */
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
];

export const paints = (model: string) => MODELS.some(({ slug, capabilities }) => slug === model && capabilities.imageOutput);
