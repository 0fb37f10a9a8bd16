import '@fontsource/quicksand/500.css'
import '@fontsource/quicksand/600.css'
import '@fontsource/share-tech-mono'
import '@mdi/font/css/materialdesignicons.css'
import 'vuetify/styles'
import './theme.css'
import { watchEffect } from 'vue'
import { createVuetify, type ThemeDefinition } from 'vuetify'
import { de, en, fr, ro, ru } from 'vuetify/locale'
import { finder, searchable } from '@/helpers/search'
import { icons } from '@/kit/icons'
import { keepFocus } from '@/kit/keepFocus'
import { keepLayout } from '@/kit/keepLayout'
import { nameProgress } from '@/kit/nameProgress'
import { returnFocus } from '@/kit/returnFocus'
import { I18n } from '@/locales/I18n'

/** A badge says its number, in place of "badge". */
const messages = Object.fromEntries(
  Object.entries({ de, en, fr, ro, ru }).map(([language, words]) => [language, { ...words, badge: '{0}' }]),
)

const light: ThemeDefinition = {
  dark: false,
  colors: {
    primary: '#00435E',
    // Dark text on the green: white reaches no contrast that one could read outdoors.
    secondary: '#76ab26',
    'on-secondary': '#14200a',
    background: '#F3F6F8',
    surface: '#FFFFFF',
    success: '#2B772F',
    warning: '#9A5B00',
    error: '#B3261E',
    info: '#0B6BA8',
  },
  variables: { 'border-color': '#00435E', 'border-opacity': 0.14, 'medium-emphasis-opacity': 0.74 },
}

const field = {
  variant: 'outlined',
  rounded: 'lg',
  density: 'comfortable',
  color: 'primary',
  hideDetails: 'auto',
} as const
const choice = { ...field, transition: 'menu' }
const searched = {
  ...choice,
  customFilter: (text: unknown, typed: string) => finder(typed)(searchable(String(text))),
}

/** The kit makes formatters anew for each day of a month, which takes longer than all else of it. */
function days(options: Intl.DateTimeFormatOptions) {
  const known: Record<string, Intl.DateTimeFormat> = {}
  return (day: Date, _: string, language: string) =>
    (known[language] ??= new Intl.DateTimeFormat(language, options)).format(day)
}

/** The look of the whole program. Screens set no colours, roundings or shadows of their own. */
export const UiTheme = createVuetify({
  icons,
  theme: {
    defaultTheme: 'light',
    themes: { light },
    // Entity getters name shades such as "warning-darken-2".
    variations: {
      colors: ['primary', 'secondary', 'success', 'warning', 'error', 'info'],
      lighten: 4,
      darken: 4,
    },
  },
  display: { mobileBreakpoint: 'lg', thresholds: { xs: 0, sm: 600, md: 960, lg: 1264, xl: 1904, xxl: 2560 } },
  locale: { fallback: 'en', messages },
  date: {
    locale: { en: 'en-GB' },
    formats: {
      dayOfMonth: (day: Date) => String(day.getDate()),
      fullDateWithWeekday: days({ dateStyle: 'full' }),
      keyboardDate: days({ year: 'numeric', month: '2-digit', day: '2-digit' }),
    },
  },
  defaults: {
    VAppBar: { flat: true, border: 'b' },
    VAlert: { rounded: 'lg' },
    // What was found by typing is chosen by Enter and by Tab; then the next can be typed.
    VAutocomplete: { ...searched, autoSelectFirst: true, clearOnSelect: true },
    // A waiting one has its circle in the colour of its text.
    VBtn: { rounded: 'lg', class: 'text-none', VProgressCircular: { color: undefined } },
    VCard: { rounded: 'lg' },
    VCheckbox: { color: 'primary', hideDetails: 'auto' },
    VChip: { rounded: 'lg' },
    VCombobox: searched,
    VDatePicker: { color: 'primary', controlVariant: 'modal', firstDayOfWeek: 1, hideHeader: true },
    VFileInput: { ...field, prependIcon: '' },
    VList: { rounded: 'lg', prependGap: 20 },
    // Without a height to expect, a select first draws three times the options that fit. The tick beside an option shows what
    // the option says: it is no control within a control.
    VMenu: { transition: 'menu', VVirtualScroll: { itemHeight: 48, VCheckboxBtn: { disabled: true } } },
    // Stretched as it turns, it would be drawn anew sixty times a second.
    VProgressCircular: { color: 'primary', disableShrink: true },
    VProgressLinear: { color: 'primary' },
    VRadioGroup: { color: 'primary', hideDetails: 'auto' },
    VSelect: choice,
    VSwitch: { color: 'primary', inset: true, hideDetails: 'auto' },
    VTextarea: field,
    VTextField: field,
    VTimePicker: { color: 'primary', format: '24hr', hideTitle: true },
    // One that is closed has no text, which a screen reader would find missing.
    VTooltip: { openDelay: 300, eager: false },
  },
})

nameProgress()
returnFocus()
keepFocus()
keepLayout(UiTheme.display)

watchEffect(() => {
  UiTheme.locale.current.value = I18n.language
  document.documentElement.lang = I18n.language
})
