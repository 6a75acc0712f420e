/** Apart, so that the page is looked for only when a component wants it. */
export { default as runtimePage } from '@assets/pages/visual-runtime.html';
