interface Options {
  accept?: string;
  multiple?: boolean;
  /** A phone opens its camera. */
  capture?: boolean;
}

/** Without a press browsers open no dialog, and tell nobody. */
const isRefused = () => navigator.userActivation?.isActive === false;

/** The browser's own dialog for files. Null when it was left without any, or not opened. */
export const chooseFiles = ({ accept = '', multiple = false, capture = false }: Options): Promise<File[] | null> =>
  new Promise((resolve) => {
    if (isRefused()) return resolve(null);
    const input = document.createElement('input');
    input.type = 'file';
    input.accept = accept;
    input.multiple = multiple;
    if (capture) input.setAttribute('capture', 'environment');
    input.hidden = true;
    // Some browsers let go of a dialog whose field is in no page.
    document.body.append(input);
    const end = () => {
      input.remove();
      resolve(input.files?.length ? [...input.files] : null);
    };
    input.addEventListener('change', end);
    input.addEventListener('cancel', end);
    input.click();
  });
