import {
  actualCombatClassOfflineActivityIntroducePage,
  actualCombatClassOnlineActivityIntroducePage,
  confirmOfflineSignIn,
} from '@/apis/practice'
import { ACTIVITY_TYPE, INTRO_STATUS } from '@/apis/records/tickets'
import { useAction, usePageTimeout } from '@/composables'
import { replace } from '@/navigation'
import { identityCardDesensitization } from '@/utils/identity'
import { showNotice } from './notice'

/** One of the dates on which a class takes place. */
export interface ClassActivity {
  activityId: number | string
  strategyId?: number | string
  /** One of `ACTIVITY_TYPE`. */
  activityType?: number
}

const OWN_TICKETS_PAGE = 'pages/profile/ticketsManage/TicketsManage'

/** Whether the user has a ticket for the activity. */
export async function isSignedUp({ activityId, strategyId = 0, activityType }: ClassActivity): Promise<boolean> {
  const isOnline = activityType === ACTIVITY_TYPE.ONLINE
  const loadIntro = isOnline
    ? actualCombatClassOnlineActivityIntroducePage
    : actualCombatClassOfflineActivityIntroducePage
  const intro = await loadIntro({ activityId, strategyId, professorId: 0 })
  return intro?.type === INTRO_STATUS.SIGNED_UP
}

/**
 * Returns an action for a user who turns out to have a ticket already: it says in whose name that is, and opens the user's
 * tickets. After a lost response the user may have changed the name in the form, while the ticket has the old one.
 */
export function useShowOwnTicket({ activityId, activityType = ACTIVITY_TYPE.OFFLINE }: ClassActivity) {
  const runLater = usePageTimeout()

  async function describeHolder(): Promise<string> {
    const signIn = await confirmOfflineSignIn({ activityId, activityType }).catch(() => null)
    if (!signIn?.name) return '请在门票中核对报名人信息'
    return `报名人：${signIn.name}，身份证号：${identityCardDesensitization(signIn.idNumber)}`
  }

  return useAction(
    async () => {
      const holder = await describeHolder()
      await showNotice(`您已报名，${holder}。如需更改，请联系助教`)
      runLater(0, () => replace(OWN_TICKETS_PAGE))
    },
    { lockAfterSuccess: true },
  )
}
