import { defineAsyncComponent } from 'vue'

/** Balances stand in every row of long lists, and few of them are ever asked. */
export const LazyBreakdownDialog = defineAsyncComponent(() => import('./StudentBalanceBreakdownDialog.vue'))
