export { SettingsSheet as default } from '@/settings/settings-sheet';
