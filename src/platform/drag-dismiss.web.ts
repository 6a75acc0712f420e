import type * as phone from './drag-dismiss';

/** In a browser any scrolling would count, also that which brings a field into sight that the keys have just reached. */
export const dragDismiss: typeof phone.dragDismiss = 'none';
