/** Handles users who sign up for a class although they already have a ticket. */

import { INTRO_STATUS } from '@/apis/records/classSignUp'
import { ACTIVITY_TYPE } from '@/apis/records/tickets'
import { loadOfflineIntro, loadOnlineIntro, loadTicketHolder } from '@/apis/tickets'
import { useAction, useRunWhenOnTop } from '@/composables'
import { replace, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import type { CodeOf } from '@/utils/codes'
import { maskIdCard } from '@/utils/identity'
import { showNotice } from './notice'

/** One run of a class. */
export interface ClassActivity {
  activityId: number | string
  /** Id of the class. The server calls a class a strategy. */
  strategyId?: number | string
  /** By default `OFFLINE`. */
  activityType?: CodeOf<typeof ACTIVITY_TYPE>
}

const OWN_TICKETS_PAGE = 'pages/profile/ticketsManage/TicketsManage'

/** Resolves with whether the user has a ticket to the activity. */
export async function fetchIsSignedUp(activity: ClassActivity): Promise<boolean> {
  // The older sign-up form doesn't know the class. The app sends 0 in place of an id that it doesn't know.
  const { activityId, strategyId = 0, activityType = ACTIVITY_TYPE.OFFLINE } = activity
  const loadIntro = activityType === ACTIVITY_TYPE.ONLINE ? loadOnlineIntro : loadOfflineIntro
  // The assistant who has invited the user (`professorId`) doesn't matter here.
  const intro = await loadIntro({ activityId, strategyId, professorId: 0 })
  return intro?.type === INTRO_STATUS.SIGNED_UP
}

/**
 * Returns an action that tells users that they have already signed up, and then replaces the page with the list of
 * their tickets. The notice contains the name on the ticket, because that may differ from the name that the user has
 * just entered.
 */
export function useOwnTicketsRedirect({ activityId, activityType = ACTIVITY_TYPE.OFFLINE }: ClassActivity) {
  const page = usePage()
  const runWhenOnTop = useRunWhenOnTop()

  async function getHolderText(): Promise<string> {
    // If the name can't be loaded, the notice asks the user to check it on the ticket.
    const holder = await loadTicketHolder({ activityId, activityType }).catch(() => null)
    if (!holder?.name) return '请在门票中核对报名人信息'
    return `报名人：${holder.name}，身份证号：${maskIdCard(holder.idNumber)}`
  }

  return useAction(
    async () => {
      const holderText = await getHolderText()
      if (page.view.isClosed) {
        toast('您已报名') // No dialog may open any more. But this may be the result of an exchange, so the user has to know.
        return
      }
      await showNotice(`您已报名，${holderText}。如需更改，请联系助教`)
      // If the user has opened another page meanwhile, this waits until they are back.
      runWhenOnTop(() => replace(OWN_TICKETS_PAGE))
    },
    { lockAfterSuccess: true }, // The list is about to replace the page.
  )
}
