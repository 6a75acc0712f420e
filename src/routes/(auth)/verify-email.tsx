export { VerifyEmailScreen as default } from '@/auth/screens/verify-email-screen';
