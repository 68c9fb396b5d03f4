import {
  actualCombatClassOfflineActivityIntroducePage,
  actualCombatClassOnlineActivityIntroducePage,
} from '@/apis/practice'
import { CLASS_KIND, INTRO_STATUS } from '@/apis/records/tickets'

/** A run of a class, as its address names it. */
export interface NamedRun {
  activityId: number | string
  strategyId?: number | string
  runKind?: number
}

export const OWN_TICKETS = 'pages/profile/ticketsManage/TicketsManage'

/** Whether the member has a place in it. */
export async function isSignedUp({ activityId, strategyId = 0, runKind }: NamedRun): Promise<boolean> {
  const introduce =
    runKind === CLASS_KIND.ONLINE
      ? actualCombatClassOnlineActivityIntroducePage
      : actualCombatClassOfflineActivityIntroducePage
  const intro = await introduce({ activityId, strategyId, professorId: 0 })
  return intro?.type === INTRO_STATUS.SIGNED_UP
}
