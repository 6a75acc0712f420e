export { StoreSheet as default } from '@/settings/store-sheet';
