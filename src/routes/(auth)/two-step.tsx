export { TwoStepScreen as default } from '@/auth/screens/two-step-screen';
