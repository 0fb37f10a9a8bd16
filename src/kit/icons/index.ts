import { h } from 'vue'
import type { IconOptions, IconProps } from 'vuetify'
import { aliases } from 'vuetify/iconsets/mdi'
import { Coins, Eye, EyeOff, JokerHat, RedazIdoVurez, RedazIdoVurezWhite, Vaccine } from './pictures'

/** An icon of the font. Pages have hundreds, and the kit's own way makes two more components of each. */
const FontIcon = ({ tag, icon }: IconProps) => h(tag as string, { class: ['mdi', icon] })
FontIcon.props = ['tag', 'icon']

/** Names that the widget kit draws: its own, and the pictures that the icon font lacks (written "$coins"). */
export const icons: IconOptions = {
  defaultSet: 'mdi',
  sets: { mdi: { component: FontIcon } },
  aliases: {
    ...aliases,
    coins: Coins,
    eye: Eye,
    eyeOff: EyeOff,
    jokerHat: JokerHat,
    redazIdoVurez: RedazIdoVurez,
    redazIdoVurezWhite: RedazIdoVurezWhite,
    vaccine: Vaccine,
  },
}
