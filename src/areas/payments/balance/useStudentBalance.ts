import { computed, ref } from 'vue'
import { cents } from '@/helpers/money'
import { useSchoolStore } from '@/stores/school'

/** Whose money is shown: a student's row, or the signed-in user. */
export interface BalanceOwner {
  id?: number | null
  balance?: number | string | null
  availableBalance?: number | string | null
}

/** Whole cents; amounts come as numbers and as texts. None when there is no readable amount. */
const read = (amount: BalanceOwner['balance']) => cents(amount === '' ? NaN : Number(amount ?? NaN))

/**
 * What a balance means: how long it will last, and whether open requests hold some of it or it is too low for another one.
 * The dialog that explains this is made when it is first asked for.
 */
export function useStudentBalance(student: () => BalanceOwner) {
  const school = useSchoolStore()
  const balance = computed(() => read(student().balance))
  const available = computed(() => read(student().availableBalance ?? 0))
  const isHeld = computed(() => school.balanceLimit.enabled && balance.value !== available.value)
  const hasInsufficientFunds = computed(
    () => school.balanceLimit.enabled && available.value < cents(school.balanceLimit.requiredAmount),
  )
  const hasBlockedOrInsufficientFunds = computed(() => isHeld.value || hasInsufficientFunds.value)
  const isExplained = ref(false)
  const isOpen = ref(false)
  return {
    color: computed(() => (balance.value > 200_00 ? 'success' : balance.value > 50_00 ? 'warning' : 'error')),
    iconValue: computed(() => {
      if (!school.balanceLimit.enabled) return 'mdi-cash'
      return isHeld.value ? 'mdi-cash-lock' : 'mdi-cash-check'
    }),
    hasInsufficientFunds,
    /** There is something to explain. */
    hasBlockedOrInsufficientFunds,
    isExplained,
    isOpen,
    openBalanceBreakdown: () => (isExplained.value = isOpen.value = true),
  }
}

/** How many more requests the available balance allows; nothing limits them where none is needed. */
export function furtherRequests(available: number, required: number): number | undefined {
  return required > 0 ? Math.max(0, Math.floor(cents(available) / cents(required))) : undefined
}
