export { redirectSystemPath } from '@/frame/redirect-system-path';
