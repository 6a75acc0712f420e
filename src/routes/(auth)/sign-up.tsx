export { SignUpScreen as default } from '@/auth/screens/entry-screen';
