/** In a module of its own, as only the running app knows what such a file is. */
export { default as editorFile } from '@assets/pages/document-editor.html';
