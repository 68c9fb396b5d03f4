import type { TeamColumnIntroduce, TeamCourse } from '@/apis/records/team'
import type { Redirect } from '@/composables/useRedirect'
import { toQuery } from '@/navigation'
import { truncateFrom } from '@/utils/truncate'

export const PURCHASE_PAGE = 'pages/team/teamPurchase/TeamPurchase'
export const COLUMN_PAGE = 'pages/team/teamServiceDetails/TeamServiceDetails'
export const COLUMN_RESULT_PAGE = 'pages/team/callResult/CallResult'

export const COLUMN_WITHDRAWN: Redirect = { message: '专栏已下架', delayMs: 1500 }
/** Sends the user to the purchase page of a column that they haven't bought. */
export const columnNotOwned = (columnId: number | string | undefined): Redirect => ({
  message: '购买专栏后即可学习',
  page: { path: PURCHASE_PAGE, query: toQuery({ columnId }) },
})

export const formatExpiry = (surplusDay = 0) => (surplusDay > 1 ? `${surplusDay}天后过期` : '即将过期')

/** Longer titles would leave no room for the video icon. */
const MAX_VIDEO_TITLE_LENGTH = 28

/** The title of a course in a list. */
export const getCourseTitle = ({ courseTitle = '', canVideo }: TeamCourse) =>
  canVideo ? truncateFrom(courseTitle, MAX_VIDEO_TITLE_LENGTH) : courseTitle

/** Title, text and picture with which a column is shared. */
export const toShareContent = (column?: Pick<TeamColumnIntroduce, 'title' | 'shareDescribe' | 'shareImg'>) => ({
  title: column?.title,
  content: column?.shareDescribe,
  logo: column?.shareImg,
})
