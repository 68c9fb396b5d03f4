import {
  actualCombatClassOfflineActivityIntroducePage,
  actualCombatClassOnlineActivityIntroducePage,
  confirmOfflineSignIn,
} from '@/apis/practice'
import { CLASS_KIND, INTRO_STATUS } from '@/apis/records/tickets'
import { useAction, useLater } from '@/habits'
import { replace } from '@/navigation'
import { identityCardDesensitization } from '@/utils/identity'
import { notice } from './notice'

/** A run of a class, as its address names it. */
export interface NamedRun {
  activityId: number | string
  strategyId?: number | string
  runKind?: number
}

const OWN_TICKETS = 'pages/profile/ticketsManage/TicketsManage'

/** Whether the member has a place in it. */
export async function isSignedUp({ activityId, strategyId = 0, runKind }: NamedRun): Promise<boolean> {
  const introduce =
    runKind === CLASS_KIND.ONLINE
      ? actualCombatClassOnlineActivityIntroducePage
      : actualCombatClassOfflineActivityIntroducePage
  const intro = await introduce({ activityId, strategyId, professorId: 0 })
  return intro?.type === INTRO_STATUS.SIGNED_UP
}

/**
 * Leads to the member's ticket, and says whose it is: where the answer to a sign-up was lost, the form may name somebody
 * else by now.
 */
export function useOwnPlace({ activityId, runKind: activityType = CLASS_KIND.OFFLINE }: NamedRun) {
  const later = useLater()
  return useAction(
    async () => {
      const { name, idNumber } = (await confirmOfflineSignIn({ activityId, activityType }).catch(() => null)) ?? {}
      const holder = name && `报名人：${name}，身份证号：${identityCardDesensitization(idNumber)}`
      await notice(`您已报名，${holder || '请在门票中核对报名人信息'}。如需更改，请联系助教`)
      later(0, () => replace(OWN_TICKETS))
    },
    { untilGone: true },
  )
}
