export { ResetNoticeRoute as default } from '@/billing/notices/reset-notice-route';
