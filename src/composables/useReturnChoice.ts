import { getPageBelow, usePage } from '@/navigation'
import { goBackOrHome } from '@/services/leavePage'
import { useAction } from './useAction'

/**
 * Returns a function that passes the user's choice on to the page that has opened this one, and closes this page. The
 * other page receives the choice through a function that it exposes:
 *
 *     defineExpose({ chooseValue(choice?: ReferrerChoice) { … } })
 */
export function useReturnChoice<Choice>() {
  const page = usePage()
  return useAction(
    (choice: Choice) => {
      // If this page was opened by a link, there is no page below it, and the choice is for nobody.
      const chooseValue = getPageBelow(page)?.exposed?.chooseValue
      if (typeof chooseValue === 'function') chooseValue(choice)
      return goBackOrHome()
    },
    { lockAfterSuccess: true },
  )
}
