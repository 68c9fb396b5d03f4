import type { TeamColumnIntroduce, TeamCourse } from '@/apis/records/team'
import type { Hindrance } from '@/features/lessons/useTurnAway'
import { queryOf } from '@/navigation'
import { shortenFrom } from '@/utils/shorten'

export const PURCHASE_PAGE = 'pages/team/teamPurchase/TeamPurchase'
export const COLUMN_PAGE = 'pages/team/teamServiceDetails/TeamServiceDetails'
export const RESULT_PAGE = 'pages/team/callResult/CallResult'

/** The key of the column that is being bought: the address of a failed payment doesn't name it. */
export const BEING_BOUGHT = 'payTeamColumnId'

export const COLUMN_WITHDRAWN: Hindrance = { words: '专栏已下架', ms: 1500 }
export const notOwned = (columnId: number | string | undefined): Hindrance => ({
  words: '购买专栏后即可学习',
  instead: { path: PURCHASE_PAGE, query: queryOf({ columnId }) },
})

export const expiryText = (surplusDay = 0) => (surplusDay > 1 ? `${surplusDay}天后过期` : '即将过期')

/** A long title would push the film's mark out of the row. */
const LONGEST = 28
export const rowTitle = ({ courseTitle = '', canVideo }: TeamCourse) =>
  canVideo ? shortenFrom(courseTitle, LONGEST) : courseTitle

export const shareWords = (column?: Pick<TeamColumnIntroduce, 'title' | 'shareDescribe' | 'shareImg'>) => ({
  title: column?.title,
  content: column?.shareDescribe,
  logo: column?.shareImg,
})
