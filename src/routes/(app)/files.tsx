export { FilesScreen as default } from '@/files/files-screen';
