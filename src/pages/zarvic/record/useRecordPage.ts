import {
  AUTH_REQUIRED,
  CLASS_ACCESS_DENIED_CODES,
  getProgrammeErrorCode,
  ZarvicError,
} from '@/features/programme/errors'
import { getZarvicStudentRecord, type ZarvicRecordDetail } from '@/features/programme/recordServices'
import { leaveProgrammePage, getRecordRoute, getZarvicRoute } from '@/features/programme/routes'
import { useProgrammePage } from '@/features/programme/useProgrammePage'
import { setTitle, usePage } from '@/navigation'
import { parseRecordRoute, type RecordKeys, type RecordRoute } from './recordRoute'

const CANNOT_VIEW_TITLE = '暂时无法查看这份记录'
const FORBIDDEN_STATE = {
  state: 'forbidden',
  title: CANNOT_VIEW_TITLE,
  description: '当前记录不可用或没有查看权限，请返回学员资料',
} as const

/** The server's codes for records that the user can't view start with this. */
const RECORD_CODE_PREFIX = 'ZV_RECORD_'

/** The app itself uses this code to show `FORBIDDEN_STATE`. */
const RECORD_UNAVAILABLE = `${RECORD_CODE_PREFIX}UNAVAILABLE`

/**
 * Loads what a student has submitted: homework, the answers to a questionnaire, or a reframe answer. In a reframing
 * exercise, parents look for another explanation of what their child does.
 */
export function useRecordPage() {
  const page = usePage()
  const route = parseRecordRoute(page.query)
  if (route) setTitle(getPageTitle(route), page)

  function leavePage() {
    if (!route) return leaveProgrammePage()
    if (route.commentId) return leaveProgrammePage(getRecordRoute(route.keys))
    const { activityId, studentId } = route.keys
    return leaveProgrammePage(getZarvicRoute('student/Index', { activityId, studentId }))
  }

  const {
    data: record,
    pageState,
    runStateAction,
    showError,
  } = useProgrammePage({
    scope: route,
    load: ({ keys }) => loadRecord(keys),
    invalidEntry: FORBIDDEN_STATE,
    describeError(code) {
      const isForbidden = CLASS_ACCESS_DENIED_CODES.includes(code) || code.startsWith(RECORD_CODE_PREFIX)
      return isForbidden ? FORBIDDEN_STATE : undefined
    },
    failed: { title: CANNOT_VIEW_TITLE },
    actionLabels: { back: '返回学员资料' },
    leavePage,
    reloadOnReturn: true,
  })

  /** Replaces the record with `FORBIDDEN_STATE`. */
  const showUnavailable = () => showError(new ZarvicError(RECORD_UNAVAILABLE))

  /**
   * Loads the record again before an action on it, because the user may have lost the permission to see it. The page
   * then shows that. Rejects if the record can't be loaded.
   */
  async function reloadRecord(): Promise<ZarvicRecordDetail> {
    try {
      return await loadRecord(route!.keys)
    } catch (error) {
      const code = getProgrammeErrorCode(error)
      // Other errors, such as a lost connection, have no such code. Then the record stays on screen.
      const isAboutProgramme = code !== ''
      if (code === AUTH_REQUIRED) showError(error)
      else if (isAboutProgramme) showUnavailable()
      throw error
    }
  }

  return { route, record, pageState, runStateAction, leavePage, showUnavailable, reloadRecord }
}
export type RecordPage = ReturnType<typeof useRecordPage>

function getPageTitle({ keys, commentId }: RecordRoute): string {
  if (commentId) return '评论详情'
  if (keys.recordType === 'REFRAME_ANSWER') return '转念答卷'
  return keys.recordType === 'SURVEY' ? '问卷记录' : '作业详情'
}

const loadRecord = ({ activityId, studentId, recordId, recordType }: RecordKeys) =>
  getZarvicStudentRecord(activityId, studentId, recordId, recordType)
