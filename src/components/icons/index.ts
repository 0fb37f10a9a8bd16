import { aliases } from 'vuetify/iconsets/mdi'

/** Names that the widget kit draws: its own and the pictures that the icon font lacks. */
export const icons = { ...aliases }
