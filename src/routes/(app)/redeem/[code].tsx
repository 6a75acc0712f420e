export { RedeemRoute as default } from '@/billing/redeem-route';
