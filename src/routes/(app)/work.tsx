export { WorkLogScreen as default } from '@/reply/work-log/work-log-screen';
