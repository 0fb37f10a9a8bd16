import { ref, shallowRef } from 'vue'

/** For a dialog that its owners open with `open(…)`: what they give it stands in `about` while it is open, and as it closes. */
export function useOpening<About>() {
  const isOpen = ref(false)
  const about = shallowRef<About>()

  function open(given?: About) {
    about.value = given
    isOpen.value = true
  }

  return { isOpen, about, open }
}
