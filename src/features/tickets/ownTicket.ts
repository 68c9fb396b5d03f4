import { ACTIVITY_TYPE, INTRO_STATUS } from '@/apis/records/tickets'
import {
  actualCombatClassOfflineActivityIntroducePage,
  actualCombatClassOnlineActivityIntroducePage,
  confirmOfflineSignIn,
} from '@/apis/tickets'
import { useAction, useRunWhenOnTop } from '@/composables'
import { replace } from '@/navigation'
import { identityCardDesensitization } from '@/utils/identity'
import { showNotice } from './notice'

/** For users who sign up for a class, and turn out to have a ticket already. */

/** One of the times at which a class takes place. */
export interface ClassActivity {
  activityId: number | string
  /** The server calls a class a strategy. */
  strategyId?: number | string
  /** One of `ACTIVITY_TYPE`. */
  activityType?: number
}

const OWN_TICKETS_PAGE = 'pages/profile/ticketsManage/TicketsManage'

/** Whether the user has a ticket to the activity. */
export async function isSignedUp({ activityId, strategyId = 0, activityType }: ClassActivity): Promise<boolean> {
  const isOnline = activityType === ACTIVITY_TYPE.ONLINE
  const loadIntro = isOnline
    ? actualCombatClassOnlineActivityIntroducePage
    : actualCombatClassOfflineActivityIntroducePage
  const intro = await loadIntro({ activityId, strategyId, professorId: 0 })
  return intro?.type === INTRO_STATUS.SIGNED_UP
}

/**
 * Returns an action that tells the user in whose name their ticket is, and then opens the list of their tickets. The name matters
 * because the user may have corrected the form after the server had created the ticket.
 */
export function useShowOwnTicket({ activityId, activityType = ACTIVITY_TYPE.OFFLINE }: ClassActivity) {
  const runWhenOnTop = useRunWhenOnTop()

  async function describeHolder(): Promise<string> {
    const signIn = await confirmOfflineSignIn({ activityId, activityType }).catch(() => null)
    if (!signIn?.name) return '请在门票中核对报名人信息'
    return `报名人：${signIn.name}，身份证号：${identityCardDesensitization(signIn.idNumber)}`
  }

  return useAction(
    async () => {
      const holder = await describeHolder()
      await showNotice(`您已报名，${holder}。如需更改，请联系助教`)
      // If the user has opened another page meanwhile, this waits until they are back.
      runWhenOnTop(() => replace(OWN_TICKETS_PAGE))
    },
    { lockAfterSuccess: true },
  )
}
