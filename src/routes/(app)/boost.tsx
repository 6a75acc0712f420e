export { BoostRoute as default } from '@/billing/notices/boost-route';
