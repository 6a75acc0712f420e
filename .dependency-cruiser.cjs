/** The floors of the house, lowest first. A folder may use the folders on floors below its own, and nothing else. */
const FLOORS = [
  ['platform'],
  ['foundation'],
  ['app-state'],
  ['controls'],
  ['message', 'flights'],
  ['media'],
  ['attachments', 'locked', 'push'],
  ['auth', 'charts', 'kit', 'prose', 'questions', 'secure'],
  ['readers'],
  ['billing', 'files', 'weather'],
  ['models'],
  ['thread-data'],
  ['blocks', 'code', 'store'],
  ['activities', 'composer', 'library', 'pulls', 'voice'],
  ['reply', 'settings', 'threads'],
  ['chat'],
  ['home'],
  ['frame'],
  ['gallery'],
  ['routes'],
];

const any = (folders) => `^src/(${folders.join('|')})/`;

/** What lies beside a folder or above it. */
const floorRules = FLOORS.flatMap((floor, i) =>
  floor.map((folder) => ({
    name: `${folder}-uses-lower-floors`,
    severity: 'error',
    from: { path: any([folder]), pathNot: '\\.test\\.tsx?$' },
    to: { path: any(FLOORS.slice(i).flat().filter((other) => other !== folder)) },
  })),
);

module.exports = {
  forbidden: [
    { name: 'no-circles', severity: 'error', from: {}, to: { circular: true, viaOnly: { dependencyTypesNot: ['type-only'] } } },
    ...floorRules.filter(({ to }) => to.path !== any([])),
    { name: 'every-folder-has-its-floor', severity: 'error', from: {}, to: { path: '^src/[^/]+/', pathNot: any(FLOORS.flat()) } },
    { name: 'service-stays-out-of-the-app', severity: 'error', from: { path: '^src/', pathNot: '\\.test\\.tsx?$' }, to: { path: '^(service|tests|scripts)/' } },
    { name: 'service-uses-no-app-code', severity: 'error', from: { path: '^service/' }, to: { path: '^src/' } },
  ],
  options: {
    tsConfig: { fileName: 'tsconfig.json' },
    tsPreCompilationDeps: true,
    doNotFollow: { path: 'node_modules' },
    enhancedResolveOptions: { extensions: ['.ts', '.tsx', '.web.ts', '.web.tsx', '.js', '.json'] },
  },
};
