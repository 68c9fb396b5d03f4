/** Team columns (团队服务) contain the courses and videos of a coach. Users buy access to a column for a number of days. */

import type { TeamColumnIntro, TeamCourse } from '@/apis/records/team'
import type { Redirect } from '@/composables/useRedirect'
import { toQuery } from '@/navigation'
import { truncateFrom } from '@/utils/truncate'

export const PURCHASE_PAGE = 'pages/team/teamPurchase/TeamPurchase'

/** The courses and videos of a column that the user has bought. */
export const COLUMN_PAGE = 'pages/team/teamServiceDetails/TeamServiceDetails'
export const PAYMENT_RESULT_PAGE = 'pages/team/callResult/CallResult'

export const COLUMN_WITHDRAWN: Redirect = { message: '专栏已下架', delayMs: 1500 }

/** Sends users who haven't bought a column to its purchase page. */
export const createPurchaseRedirect = (columnId: number | string | undefined): Redirect => ({
  message: '购买专栏后即可学习',
  page: { path: PURCHASE_PAGE, query: toQuery({ columnId }) },
})

/** Whether the user owns the column. Despite its name, `canBuy` is true if the user has already bought it. */
export const isOwned = ({ canBuy }: Pick<TeamColumnIntro, 'canBuy'>) => Boolean(canBuy)

/** Returns when the column expires. `daysLeft` is 1 on the last day. */
export const formatExpiry = (daysLeft = 0) => (daysLeft > 1 ? `${daysLeft}天后过期` : '即将过期')

/** Longer titles would leave no room for the video icon. */
const MAX_TITLE_LENGTH_WITH_VIDEO = 28

/**
 * Returns the title of a course as lists show it. As in earlier versions of the app, a title of exactly the maximum
 * length gets an ellipsis as well, although nothing is cut off.
 */
export const getCourseTitle = ({ courseTitle = '', canVideo }: TeamCourse) =>
  canVideo ? truncateFrom(courseTitle, MAX_TITLE_LENGTH_WITH_VIDEO) : courseTitle

/** Returns the title, the text and the picture with which a column is shared. */
export const toShareContent = (column?: Pick<TeamColumnIntro, 'title' | 'shareDescribe' | 'shareImg'>) => ({
  title: column?.title,
  content: column?.shareDescribe,
  logo: column?.shareImg,
})
