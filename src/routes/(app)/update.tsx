export { UpdateRoute as default } from '@/frame/updates/update-route';
