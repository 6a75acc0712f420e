/** Which of the app's other pages stand already. The ways to the rest stay out of sight until they do. */
export const PAGES: Readonly<Record<'settings' | 'store' | 'library', boolean>> = {
  settings: false,
  store: false,
  library: false,
};
