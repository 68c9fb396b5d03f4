import { picture } from '@/config'
import {
  getZarvicStudentRecord,
  setZarvicTrainingSharing,
  type ZarvicRecordDetail,
} from '@/features/programme/classServices'
import { AUTH_REQUIRED, errorCode, NOT_IN_CLASS, toastFailure, wordsOf, ZarvicError } from '@/features/programme/errors'
import { reframeShareData, reframeShareTitle } from '@/features/programme/reframe'
import { backFromZarvic, recordRoute, zarvicRoute } from '@/features/programme/routes'
import { useProgrammePage } from '@/features/programme/useProgrammePage'
import { validStudentId } from '@/features/programme/values'
import { useAction } from '@/habits'
import { onHide, push, setTitle, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { useShare, type ShareSubject } from '@/services/share'
import { parseRecordRoute, type RecordKeys } from './scope'

const TITLES: Record<string, string> = { REFRAME_ANSWER: '转念答卷', SURVEY: '问卷记录' }
const FAILED = '暂时无法查看这份记录'
const REFUSED = {
  state: 'forbidden',
  title: FAILED,
  description: '当前记录不可用或没有查看权限，请返回学员资料',
} as const

const read = ({ activityId, studentId, recordId, recordType }: RecordKeys) =>
  getZarvicStudentRecord(activityId, studentId, recordId, recordType)
const pathOf = (keys: RecordKeys) => recordRoute(keys).replace(/^\/?/, '/')

function homeworkSubject(
  keys: RecordKeys,
  { title, learningDate, avatarUrl, circlePostId }: ZarvicRecordDetail,
): ShareSubject {
  if (!validStudentId(circlePostId)) throw new ZarvicError('作业分享数据暂未就绪')
  return {
    path: pathOf(keys),
    title: [keys.recordType === 'REFRAME_TRAINING' ? reframeShareTitle(title) : title, learningDate]
      .filter(Boolean)
      .join('｜'),
    content: '家庭教育学习作业',
    logo: avatarUrl || picture('/static/default/defaultHead.png'),
    postId: circlePostId,
    extra: 'picture',
  }
}

function answerSubject(keys: RecordKeys, record: ZarvicRecordDetail): ShareSubject {
  const { shareTitle: title, shareLogo: logo } = reframeShareData(record.title)
  return { path: pathOf(keys), title, logo, content: '家庭教育转念答卷' }
}

export function useRecordPage() {
  const frame = usePage()
  const scope = parseRecordRoute(frame.query)
  if (scope) setTitle(scope.commentId ? '评论详情' : (TITLES[scope.keys.recordType] ?? '作业详情'), frame)

  function leave() {
    if (!scope) return backFromZarvic()
    const { activityId, studentId } = scope.keys
    return backFromZarvic(
      scope.commentId ? recordRoute(scope.keys) : zarvicRoute('student/Index', { activityId, studentId }),
    )
  }

  const page = useProgrammePage({
    scope,
    load: ({ keys }) => read(keys),
    entry: REFUSED,
    explain: (code) => (NOT_IN_CLASS.includes(code) || code.startsWith('ZV_RECORD_')) && REFUSED,
    error: { title: FAILED },
    labels: { back: '返回学员资料' },
    leave,
    onReturn: 'refresh',
  })
  const withdraw = () => page.fail(new ZarvicError('ZV_RECORD_UNAVAILABLE'))

  /** Reads the record again before anything relies on it. */
  const authorize = () =>
    read(scope!.keys).catch((error) => {
      const code = errorCode(error)
      if (code === AUTH_REQUIRED) page.fail(error)
      else if (code) withdraw()
      throw error
    })

  const share = useShare(
    { path: '' },
    {
      ownButton: true,
      makePicture: ({ postId }) => push('pages/home/picturePage/PicturePage', { postId, ...scope?.keys }),
    },
  )
  onHide(share.close)

  const shareHomework = useAction(async () => {
    try {
      const fresh = await authorize()
      if (!page.panel.value) share.open(homeworkSubject(scope!.keys, fresh))
    } catch (error) {
      toastFailure(error, wordsOf(error, '暂时无法分享，请重试'))
    }
  })

  const shareWithClass = useAction(async (shared: boolean) => {
    const { keys } = scope!
    const fresh = await setZarvicTrainingSharing(keys.activityId, keys.studentId, keys.recordId, shared).catch(
      (error) => toastFailure(error, '分享设置未保存，请重试'),
    )
    if (!fresh || page.panel.value) return
    page.data.value = fresh
    if (shared) share.open(answerSubject(keys, fresh))
    else toast('已停止分享')
  })

  return { ...page, scope, leave, withdraw, authorize, share, shareHomework, shareWithClass }
}
