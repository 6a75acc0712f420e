export { UpgradeSheet as default } from '@/billing/upgrade/upgrade-sheet';
