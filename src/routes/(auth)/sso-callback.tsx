export { SsoCallbackScreen as default } from '@/auth/screens/sso-callback-screen';
