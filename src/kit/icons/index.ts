import { aliases } from 'vuetify/iconsets/mdi'
import { Coins, JokerHat, RedazIdoVurez, RedazIdoVurezWhite, Vaccine } from './pictures'

/** Names that the widget kit draws: its own, and the pictures that the icon font lacks (written "$coins"). */
export const icons = {
  ...aliases,
  coins: Coins,
  jokerHat: JokerHat,
  redazIdoVurez: RedazIdoVurez,
  redazIdoVurezWhite: RedazIdoVurezWhite,
  vaccine: Vaccine,
}
