import { readonly, shallowRef } from 'vue'
import { debounce } from '@/habits'
import { onPageScroll } from '@/navigation'

const NEAR_TOP = 30

/** True for a while after the member has scrolled up, unless that brought them to the top. */
export function useScrolledUp() {
  const scrolledUp = shallowRef(false)
  let began: number | undefined

  const endWhenIdle = debounce(() => (scrolledUp.value = false), 5000)
  const settle = debounce((scrollTop: number) => {
    const from = began ?? scrollTop
    began = undefined
    if (scrollTop < NEAR_TOP || from < scrollTop) scrolledUp.value = false
    else if (from > scrollTop) scrolledUp.value = true
    endWhenIdle()
  }, 100)
  onPageScroll(({ scrollTop }) => {
    began ??= scrollTop
    endWhenIdle.cancel()
    settle(scrollTop)
  })

  return readonly(scrolledUp)
}
