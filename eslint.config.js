import prettier from 'eslint-config-prettier'
import vue from 'eslint-plugin-vue'
import globals from 'globals'
import typescript from 'typescript-eslint'

// Calls go one way: frame → areas → composables and stores → services → HTTP client. The kit stands beside them all.
const forbid = (files, patterns, ignores = []) => ({
  files,
  ignores: ['**/*.test.ts', ...ignores],
  rules: { 'no-restricted-imports': ['error', { patterns }] },
})
const screens = {
  group: ['@/areas/*', '@/frame/*', '@/kit/*', '@/composables/*', '@/router', '@/router/*'],
  message: 'This layer knows no screen: hand the value in, or move the code to a composable.',
}
const anyScreen = {
  group: ['@/areas/*', '@/frame/*'],
  message: 'What screens share knows none of them: hand the value in, or move the composable to its area.',
}
const outerRooms = {
  group: ['@/frame/*'],
  message:
    'The frame puts the areas together, so no area asks it: what both need is shared, in src/composables or src/kit.',
}
const knowledge = {
  group: [
    '@/areas/*',
    '@/frame/*',
    '@/stores/*',
    '!@/stores/main',
    '@/services/*',
    '!@/services/answers',
    '@/entities',
    '@/entities/*',
    '@/router',
    '@/router/*',
  ],
  message:
    'The kit knows no area, store or service but how lists are shown: take the value as a prop, or move the block to its area.',
}
const httpClient = {
  group: ['axios', '@/services/http'],
  message: 'Ask a service object (src/services/…Api.ts); add the method there if it is missing.',
}
const olderEvents = (group) => ({
  group,
  message:
    "No screen opens the older event dialogs: today's appointments have all they do, in src/areas/appointments.",
})
const noOlderEvents = olderEvents(['**/older-events'])
const keptLanguage = [
  ':not(:function *)',
  ':matches(CallExpression[callee.property.name="map"]:not(:function *) > :function *)',
].map((place) => ({
  selector: `CallExpression[callee.name=/^t(Count)?$/]${place}`,
  message: 'This keeps its language when the user takes another: put it into a computed.',
}))
const unshown = {
  selector: '[source.value=/\\bunshown\\b/]',
  message: 'What lies in unshown/ is on no page yet. Move the file out of it first, and its test with it.',
}
const phone = {
  group: ['@cap*/*'],
  message: 'Phone and desktop abilities have one door: src/bridge/.',
}

export default typescript.config(
  {
    ignores: [
      'dist/**',
      'node_modules/**',
      'test-results/**',
      'playwright-report/**',
      'android/**',
      'ios/**',
    ],
  },
  ...typescript.configs.recommended,
  ...vue.configs['flat/recommended'],
  prettier,
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: typescript.parser } },
  },
  {
    files: ['**/*.{ts,vue}'],
    languageOptions: { parserOptions: { projectService: true, extraFileExtensions: ['.vue'] } },
    // The one rule that needs types, which take most of lint's time: a request that nobody waits for loses its failure.
    rules: { '@typescript-eslint/no-floating-promises': 'error' },
  },
  {
    languageOptions: { globals: { ...globals.browser, ...globals.node } },
    rules: {
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
      'vue/no-v-html': 'error',
      // The widget kit has dropped these without a word; its sizes are text-title-large, text-body-medium and so on.
      'vue/no-restricted-class': ['error', '/^text-(caption|overline|body-[12]|subtitle-[12]|h[1-6])$/'],
      'vue/no-restricted-html-elements': [
        'error',
        {
          element: ['router-view', 'RouterView'],
          message: 'It keeps a page for another id, with the old record. Take RouterTransition.',
        },
      ],
      'vue/no-restricted-static-attribute': [
        'error',
        {
          key: 'type',
          value: 'number',
          element: 'v-text-field',
          message: 'The browser reads "41,5" as 415 in some languages. Take NumberField.',
        },
        {
          key: 'autofocus',
          element: '/^(?!v-btn$)/',
          message: 'It takes the focus from whoever is in another field by then. In a dialog take v-first.',
        },
      ],
      // Columns of the widget kit's tables are slots named `item.name`.
      'vue/valid-v-slot': ['error', { allowModifiers: true }],
      'no-undef': 'off',
      '@typescript-eslint/no-explicit-any': 'error',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', ignoreRestSiblings: true }],
    },
  },
  {
    files: ['src/**/*.vue'],
    ignores: ['**/*.fixture.vue'],
    // Words on a screen come from the catalogues, or half of the users read them in another language.
    rules: {
      'vue/no-bare-strings-in-template': [
        'error',
        { allowlist: ['quorvia', 'beta', '/\\P{L}/u', '/^[vm]$/'] },
      ],
    },
  },
  {
    files: ['src/**/*.{ts,vue}'],
    ignores: ['src/helpers/storage.ts', '**/*.test.ts'],
    rules: {
      'no-restricted-globals': [
        'error',
        ...['localStorage', 'sessionStorage'].map((name) => ({
          name,
          message: 'Storage may be full or refused, which would stop the page: take src/helpers/storage.ts.',
        })),
      ],
    },
  },
  {
    files: ['src/**/*.{ts,vue}'],
    ignores: ['**/*.test.ts'],
    rules: { 'no-restricted-syntax': ['error', ...keptLanguage, unshown] },
  },
  { files: ['src/**/unshown/*.vue'], rules: { 'no-restricted-syntax': ['error', ...keptLanguage] } },
  { files: ['src/kit/RouterTransition.vue'], rules: { 'vue/no-restricted-html-elements': 'off' } },
  forbid(['src/frame/**', 'src/router/**'], [httpClient, phone, noOlderEvents]),
  forbid(['src/composables/**'], [httpClient, phone, anyScreen]),
  forbid(['src/areas/**'], [httpClient, phone, outerRooms, noOlderEvents]),
  forbid(['src/areas/older-events/**'], [httpClient, phone, outerRooms]),
  // The instructor's start page places one of them, through the way in alone.
  forbid(
    ['src/areas/dashboard/TeacherDashboard.vue'],
    [httpClient, phone, outerRooms, olderEvents(['**/older-events/*'])],
  ),
  forbid(['src/kit/**'], [httpClient, phone, knowledge]),
  forbid(['src/stores/**'], [screens, phone]),
  forbid(['src/services/**', 'src/realtime/**'], [screens, phone]),
  forbid(
    ['src/entities/**'],
    [
      screens,
      phone,
      {
        group: ['@/services/*', '@/stores/*'],
        message:
          'Entities hold what was loaded; a store or a composable loads it. Who is looking, src/entities/viewer.ts knows.',
      },
    ],
  ),
  forbid(
    ['src/helpers/**'],
    [
      screens,
      phone,
      {
        group: ['vue', '@/stores/*', '@/services/*', '@/entities/*'],
        message: 'Helpers are plain functions.',
      },
    ],
  ),
)
