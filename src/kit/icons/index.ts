import { aliases } from 'vuetify/iconsets/mdi'
import { Coins, Eye, EyeOff, JokerHat, RedazIdoVurez, RedazIdoVurezWhite, Vaccine } from './pictures'

/** Names that the widget kit draws: its own, and the pictures that the icon font lacks (written "$coins"). */
export const icons = {
  ...aliases,
  coins: Coins,
  eye: Eye,
  eyeOff: EyeOff,
  jokerHat: JokerHat,
  redazIdoVurez: RedazIdoVurez,
  redazIdoVurezWhite: RedazIdoVurezWhite,
  vaccine: Vaccine,
}
