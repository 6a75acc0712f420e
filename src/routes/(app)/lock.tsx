export { LockRoute as default } from '@/chat/lock-route';
