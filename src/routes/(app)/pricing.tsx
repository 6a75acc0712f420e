export { PricingScreen as default } from '@/billing/pricing/pricing-screen';
