import type { ComponentPublicInstance } from 'vue'
import { VProgressCircular } from 'vuetify/components/VProgressCircular'
import { VProgressLinear } from 'vuetify/components/VProgressLinear'
import { t } from '@/locales/I18n'

/** Names each circle and bar of progress that has no name of its own, also those that the kit puts into waiting buttons. */
export function nameProgress() {
  for (const component of [VProgressCircular, VProgressLinear])
    Object.assign(component, {
      mounted(this: ComponentPublicInstance) {
        if (this.$el.ariaLabel) return
        this.$watch(
          () => t('loading'),
          (text: string) => (this.$el.ariaLabel = text),
          { immediate: true },
        )
      },
    })
}
