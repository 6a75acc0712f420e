export { LibrarySheet as default } from '@/library/library-sheet';
