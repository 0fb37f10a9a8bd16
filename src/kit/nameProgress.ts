import { getCurrentInstance, h, type ComponentPublicInstance, type SetupContext } from 'vue'
import { VProgressCircular } from 'vuetify/components/VProgressCircular'
import { VProgressLinear } from 'vuetify/components/VProgressLinear'
import { t } from '@/locales/I18n'

/**
 * Names each circle and bar of progress that has no name of its own, also those that the kit puts into waiting buttons. Bars
 * are made only when they are active: the kit gives each card and field one that waits, and measures it.
 */
export function nameProgress() {
  const Bar = { ...VProgressLinear } as typeof VProgressLinear
  Object.assign(VProgressLinear, {
    setup(props: { active: boolean }, { slots }: SetupContext) {
      const instance = getCurrentInstance()!
      return () => (props.active ? h(Bar, instance.vnode.props, slots) : null)
    },
  })
  for (const component of [VProgressCircular, Bar])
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
