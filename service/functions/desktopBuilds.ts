import { query } from '../backend/functions';

const BUILDS = [
  { platform: 'macos', version: '2.1.0', fileName: 'Korvu-2.1.0.dmg', bytes: 148_897_792, url: 'https://downloads.korvu.example/Korvu-2.1.0.dmg', page: 'https://korvu.example/download' },
  { platform: 'windows', version: '2.1.0', fileName: 'Korvu-2.1.0.exe', bytes: 126_353_408, url: 'https://downloads.korvu.example/Korvu-2.1.0.exe' },
];

/** The desktop app, for each system that it runs on. */
export const list = query({}, () => BUILDS);
