import { picture } from '@/config'
import {
  getZarvicStudentRecord,
  setZarvicTrainingSharing,
  type ZarvicRecordDetail,
} from '@/features/programme/recordServices'
import {
  AUTH_REQUIRED,
  CLASS_ACCESS_CODES,
  getErrorCode,
  getUserMessage,
  toastError,
  ZarvicError,
} from '@/features/programme/errors'
import { reframeShareData, reframeShareTitle } from '@/features/programme/reframe'
import { backFromZarvic, getRecordRoute, getZarvicRoute } from '@/features/programme/routes'
import { useProgrammePage } from '@/features/programme/useProgrammePage'
import { validStudentId } from '@/features/programme/values'
import { useAction } from '@/composables'
import { onHide, push, setTitle, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { useShare, type ShareSubject } from '@/services/share'
import { parseRecordRoute, type RecordKeys } from './scope'

const PAGE_TITLES: Record<string, string> = { REFRAME_ANSWER: '转念答卷', SURVEY: '问卷记录' }
const CANNOT_VIEW = '暂时无法查看这份记录'
const FORBIDDEN_STATE = {
  state: 'forbidden',
  title: CANNOT_VIEW,
  description: '当前记录不可用或没有查看权限，请返回学员资料',
} as const

/** The record of a student: a homework, a questionnaire or a reframe answer. */
export function useRecordPage() {
  const page = usePage()
  const scope = parseRecordRoute(page.query)
  if (scope) {
    const recordTitle = PAGE_TITLES[scope.keys.recordType] ?? '作业详情'
    setTitle(scope.commentId ? '评论详情' : recordTitle, page)
  }

  function leavePage() {
    if (!scope) return backFromZarvic()
    if (scope.commentId) return backFromZarvic(getRecordRoute(scope.keys))
    const { activityId, studentId } = scope.keys
    return backFromZarvic(getZarvicRoute('student/Index', { activityId, studentId }))
  }

  const recordPage = useProgrammePage({
    scope,
    load: ({ keys }) => loadRecord(keys),
    invalidEntry: FORBIDDEN_STATE,
    describeError(code) {
      const isForbidden = CLASS_ACCESS_CODES.includes(code) || code.startsWith('ZV_RECORD_')
      return isForbidden ? FORBIDDEN_STATE : undefined
    },
    failed: { title: CANNOT_VIEW },
    actionLabels: { back: '返回学员资料' },
    leavePage,
    reloadOnReturn: true,
  })
  const { data, pageState } = recordPage
  /** Replaces the record by a message that it isn't available any more. */
  const showUnavailable = () => recordPage.showError(new ZarvicError('ZV_RECORD_UNAVAILABLE'))

  /**
   * Loads the record again before an action on it, since the user may not be allowed to see it any more. Rejects if it
   * can't be loaded.
   */
  async function authorize(): Promise<ZarvicRecordDetail> {
    try {
      return await loadRecord(scope!.keys)
    } catch (error) {
      const code = getErrorCode(error)
      if (code === AUTH_REQUIRED) recordPage.showError(error)
      else if (code) showUnavailable()
      throw error
    }
  }

  const share = useShare(
    { path: '' },
    {
      handlesTitleButton: true,
      makePicture: ({ postId }) => push('pages/home/picturePage/PicturePage', { postId, ...scope?.keys }),
    },
  )
  onHide(share.close)

  const shareHomework = useAction(async () => {
    try {
      const record = await authorize()
      if (!pageState.value) share.open(toHomeworkSubject(scope!.keys, record))
    } catch (error) {
      toastError(error, getUserMessage(error, '暂时无法分享，请重试'))
    }
  })

  /** Shares a reframe answer with the class, or stops sharing it. */
  const shareWithClass = useAction(async (isShared: boolean) => {
    const { keys } = scope!
    try {
      const record = await setZarvicTrainingSharing(keys.activityId, keys.studentId, keys.recordId, isShared)
      if (pageState.value) return
      data.value = record
      if (isShared) share.open(toAnswerSubject(keys, record))
      else toast('已停止分享')
    } catch (error) {
      toastError(error, '分享设置未保存，请重试')
    }
  })

  return { ...recordPage, scope, leavePage, showUnavailable, authorize, share, shareHomework, shareWithClass }
}

const loadRecord = ({ activityId, studentId, recordId, recordType }: RecordKeys) =>
  getZarvicStudentRecord(activityId, studentId, recordId, recordType)

function toHomeworkSubject(keys: RecordKeys, record: ZarvicRecordDetail): ShareSubject {
  const { title, learningDate, avatarUrl, circlePostId } = record
  if (!validStudentId(circlePostId)) throw new ZarvicError('作业分享数据暂未就绪')
  const homeworkTitle = keys.recordType === 'REFRAME_TRAINING' ? reframeShareTitle(title) : title
  return {
    path: getRecordRoute(keys),
    title: [homeworkTitle, learningDate].filter(Boolean).join('｜'),
    content: '家庭教育学习作业',
    logo: avatarUrl || picture('/static/default/defaultHead.png'),
    postId: circlePostId,
    extraTile: 'picture',
  }
}

function toAnswerSubject(keys: RecordKeys, record: ZarvicRecordDetail): ShareSubject {
  const { shareTitle: title, shareLogo: logo } = reframeShareData(record.title)
  return { path: getRecordRoute(keys), title, logo, content: '家庭教育转念答卷' }
}
