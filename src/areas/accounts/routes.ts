/*
 * Lists the routes around signing in: login, registration, password reset, and the stops for
 * activation, privacy policy and an inactive account. Each view sits behind a dynamic import, so
 * its code is fetched when the route is first visited. The three routes with isGate state no
 * access; the one for the privacy policy adds isOpen, which is false for a student who has
 * accepted it and true for everybody else.
 */
import type { RouteRecordRaw } from 'vue-router'
import { frame, page } from '@/router/page'

export const accounts: RouteRecordRaw[] = [
  {
    ...page('/login', 'login', 'route.signIn', () => import('./Login.vue'), { access: 'guest' }),
    alias: '/',
  },
  page('/login-as', 'login-as', 'route.loginAs', () => import('./LoginAs.vue'), {
    access: 'open',
    beginsSession: true,
  }),
  page('/forgot-password', 'forgot-password', 'route.forgotPassword', () => import('./ForgotPassword.vue'), {
    access: 'open',
  }),
  page(
    '/reset-password/:token',
    'reset-password',
    'route.resetPassword',
    () => import('./ResetPassword.vue'),
    { access: 'open' },
  ),
  {
    path: '/auth/:provider/callback',
    // A plain record without page(), so it has no name to navigate by.
    component: () => import('./SocialCallback.vue'),
    meta: { access: 'open' },
  },
  page(
    '/registration',
    'registration',
    'route.registration',
    () => import('./registration/Registration.vue'),
    { access: 'guest' },
  ),
  frame(
    '/account-activation',
    'account-activation',
    'route.accountActivation',
    () => import('./ProfileActivation.vue'),
    { isGate: true },
  ),
  frame(
    '/accept-privacy-policy',
    'accept-privacy-policy',
    'route.acceptPrivacyPolicy',
    () => import('./AcceptPrivacyPolicy.vue'),
    { isGate: true, isOpen: ({ user }) => user.type !== 'student' || !user.privacyPolicyAccepted },
  ),
  frame(
    '/inactive-account',
    'inactive.account',
    'route.inactive_account',
    () => import('./InactiveAccount.vue'),
    { isGate: true },
  ),
]
