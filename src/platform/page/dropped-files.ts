
/** A browser would open the file, some of them in the app's place. The pointer shows that it can't be dropped here. */
function refuse(event: DragEvent) {
  if (!event.dataTransfer?.types.includes('Files')) return;
  event.preventDefault();
  event.dataTransfer.dropEffect = 'none';
}

export const refuseDroppedFiles = () => {
  for (const type of ['dragenter', 'dragover', 'drop'] as const) window.addEventListener(type, refuse);
};
