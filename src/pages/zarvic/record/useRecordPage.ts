import {
  AUTH_REQUIRED,
  CLASS_ACCESS_DENIED_CODES,
  getProgrammeErrorCode,
  ZarvicError,
} from '@/features/programme/errors'
import { getZarvicStudentRecord, type ZarvicRecordDetail } from '@/features/programme/recordServices'
import { backFromZarvic, getRecordRoute, getZarvicRoute } from '@/features/programme/routes'
import { useProgrammePage } from '@/features/programme/useProgrammePage'
import { setTitle, usePage } from '@/navigation'
import { parseRecordRoute, type RecordKeys } from './recordRoute'

const PAGE_TITLES: Record<string, string> = { REFRAME_ANSWER: '转念答卷', SURVEY: '问卷记录' }
const HOMEWORK_PAGE_TITLE = '作业详情'
const CANNOT_VIEW = '暂时无法查看这份记录'
const FORBIDDEN_STATE = {
  state: 'forbidden',
  title: CANNOT_VIEW,
  description: '当前记录不可用或没有查看权限，请返回学员资料',
} as const

/** Loads what a student has submitted: homework, the answers to a questionnaire, or a reframe answer. */
export function useRecordPage() {
  const page = usePage()
  const scope = parseRecordRoute(page.query)
  if (scope) {
    const recordTitle = PAGE_TITLES[scope.keys.recordType] ?? HOMEWORK_PAGE_TITLE
    setTitle(scope.commentId ? '评论详情' : recordTitle, page)
  }

  function leavePage() {
    if (!scope) return backFromZarvic()
    if (scope.commentId) return backFromZarvic(getRecordRoute(scope.keys))
    const { activityId, studentId } = scope.keys
    return backFromZarvic(getZarvicRoute('student/Index', { activityId, studentId }))
  }

  const {
    data: record,
    pageState,
    runStateAction,
    showError,
  } = useProgrammePage({
    scope,
    load: ({ keys }) => loadRecord(keys),
    invalidEntry: FORBIDDEN_STATE,
    describeError(code) {
      const isForbidden = CLASS_ACCESS_DENIED_CODES.includes(code) || code.startsWith('ZV_RECORD_')
      return isForbidden ? FORBIDDEN_STATE : undefined
    },
    failed: { title: CANNOT_VIEW },
    actionLabels: { back: '返回学员资料' },
    leavePage,
    reloadOnReturn: true,
  })

  /** Replaces the record by the message that the user can't view it. */
  const showUnavailable = () => showError(new ZarvicError('ZV_RECORD_UNAVAILABLE'))

  /**
   * Loads the record again before an action on it, because the user may have lost the permission to see it. Rejects if
   * the record can't be loaded.
   */
  async function authorize(): Promise<ZarvicRecordDetail> {
    try {
      return await loadRecord(scope!.keys)
    } catch (error) {
      const code = getProgrammeErrorCode(error)
      if (code === AUTH_REQUIRED) showError(error)
      else if (code) showUnavailable()
      throw error
    }
  }

  return { scope, record, pageState, runStateAction, leavePage, showUnavailable, authorize }
}
export type RecordPage = ReturnType<typeof useRecordPage>

const loadRecord = ({ activityId, studentId, recordId, recordType }: RecordKeys) =>
  getZarvicStudentRecord(activityId, studentId, recordId, recordType)
