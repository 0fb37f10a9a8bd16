/*
 * Gives a component two actions on a price list, to make it the default and to delete it, each
 * with its own busy flag. Both pair a call to the service with the same change to the local
 * records in done.
 */
import { useSubmit } from '@/composables/useSubmit'
import { ProductCategory } from '@/entities'
import { deletion } from '@/helpers/NativeDialogs'
import { PriceCategoriesApi } from '@/services/PriceCategoriesApi'
import { ProductsApi } from '@/services/ProductsApi'

/** What can be done with a whole price list. One that has students can't be deleted. */
export function usePriceListActions(deleted?: () => unknown) {
  const { busy: isSettingDefault, submit: setDefault } = useSubmit({
    send: ({ id }: ProductCategory, isDefault: boolean) => PriceCategoriesApi.setDefault(id, isDefault),
    done(_, { id }, isDefault) {
      // Must come before the next line: in the other order it would clear the new default too.
      ProductCategory.update((one) => one.isDefault, { isDefault: false })
      ProductCategory.update(id, { isDefault })
    },
  })
  const { busy: isRemoving, submit: remove } = useSubmit({
    question: deletion,
    send: ({ id }: ProductCategory) => ProductsApi.deletePriceCategory(id),
    done(_, { id }) {
      ProductCategory.delete(id)
      return deleted?.()
    },
  })
  return { isSettingDefault, setDefault, isRemoving, remove }
}
