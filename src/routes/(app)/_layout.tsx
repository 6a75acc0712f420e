export { AppLayout as default } from '@/frame/app-layout';

/** Home lies under every other screen, also when a link opens that screen first. */
export const unstable_settings = { initialRouteName: 'index' };
