/** The floors of the house, lowest first. A floor may use the floors below it and nothing above. */
const SUBSYSTEMS =
  'auth|prose|chat|home|composer|threads|blocks|reply|charts|attachments|files|readers|media|voice|kit|code|pulls|locked|library|billing|settings|store|push|activities';

const floor = (name, from, to) => ({
  name,
  severity: 'error',
  from: { path: `^src/(${from})/`, pathNot: '\\.test\\.tsx?$' },
  to: { path: `^src/(${to})/` },
});

module.exports = {
  forbidden: [
    { name: 'no-circles', severity: 'error', from: {}, to: { circular: true, viaOnly: { dependencyTypesNot: ['type-only'] } } },
    floor('platform-stands-alone', 'platform', `foundation|app-state|controls|${SUBSYSTEMS}|frame|gallery|routes`),
    floor('foundation-knows-no-app', 'foundation', `app-state|controls|${SUBSYSTEMS}|frame|gallery|routes`),
    floor('app-state-is-low', 'app-state', `controls|${SUBSYSTEMS}|frame|gallery|routes`),
    floor('controls-know-no-screen', 'controls', `${SUBSYSTEMS}|frame|gallery|routes`),
    floor('subsystems-below-the-frame', SUBSYSTEMS, 'frame|gallery|routes'),
    floor('frame-below-the-routes', 'frame|gallery', 'routes'),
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
