const env = import.meta.env

const host = (address = '') => address.replace(/\/+$/, '')

/** The addresses and keys that a build sets, as `VITE_…` variables. Everything else comes from the service. */
export const settings = {
  /** Where the service is, such as https://api.example.com; empty: the host that serves the program. */
  apiHost: host(env.VITE_API_HOST),
  /** The service that phone apps use while they are being tried out, where it is another one. */
  developmentApiHost: host(env.VITE_DEVELOPMENT_API_HOST ?? env.VITE_API_HOST),
  /** Hosts whose links the phone app opens itself, such as app.example.com. */
  webAppHost: env.VITE_WEB_APP_HOST ?? 'localhost',
  developmentWebAppHost: env.VITE_DEVELOPMENT_WEB_APP_HOST ?? env.VITE_WEB_APP_HOST ?? 'localhost',
  /** The phone app's id, with which its own links begin: "com.example.app://balance". */
  appId: env.VITE_APP_ID ?? 'com.example.quorvia',
  /** The number that Apple's store gave the app: https://apps.apple.com/app/id123456789. */
  appStoreId: env.VITE_APP_STORE_ID ?? '',
  /** Tells phone apps which service they belong to and whether they must be updated. */
  updateServer: host(env.VITE_UPDATE_SERVER),
  /** The application key of the websocket: 20 lower-case letters and digits. */
  realtimeKey: env.VITE_REALTIME_KEY ?? 'local00000000000000a',
  /** Without a key the sign-in sends no proof that a person is there. */
  recaptchaKey: env.VITE_RECAPTCHA_KEY ?? '',
  /** The script and the application id of the session-recording service. */
  recorderScript: env.VITE_RECORDER_SCRIPT ?? '',
  recorderId: env.VITE_RECORDER_ID ?? '',
  /** The push project's web configuration, as JSON; without it the SDK stays away. */
  pushProject: env.VITE_PUSH_PROJECT ?? '',
  /** Where phone apps ask for new web bundles, in the way of @capgo/capacitor-updater. Without a key they ask for none. */
  bundleUrl: env.VITE_BUNDLE_URL ?? '',
  /** Public half of the RSA key that signs these bundles, as PEM. */
  bundleKey: env.VITE_BUNDLE_KEY ?? '',
  /** Playlists of video tutorials. */
  tutorials: {
    teacher: env.VITE_TUTORIALS_TEACHER ?? 'https://example.com/tutorials/teacher',
    student: env.VITE_TUTORIALS_STUDENT ?? 'https://example.com/tutorials/student',
    others: env.VITE_TUTORIALS ?? 'https://example.com/tutorials',
  },
  /** Where schools manage their account at the outside learning platform. */
  learningPlatformUrl: env.VITE_LEARNING_PLATFORM_URL ?? 'https://example.com/learning-platform',
  /** Where students learn on it, when they have no app for that. */
  learningAppUrl: env.VITE_LEARNING_APP_URL ?? 'https://example.com/learn',
  /** Stands below the sign-in, with the two links. */
  company: env.VITE_COMPANY ?? 'quorvia',
  imprintUrl: env.VITE_IMPRINT_URL ?? 'https://example.com/impressum',
  privacyUrl: env.VITE_PRIVACY_URL ?? 'https://example.com/datenschutz',
}
