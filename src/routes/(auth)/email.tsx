export { SignInScreen as default } from '@/auth/screens/entry-screen';
