import { useAction } from '@/composables'
import { getPictureUrl } from '@/config'
import { getUserMessage, toastError, ZarvicError } from '@/features/programme/errors'
import { setZarvicTrainingSharing, type ZarvicRecordDetail } from '@/features/programme/recordServices'
import { getReframeShareInfo, createReframeTitle } from '@/features/programme/reframe'
import { getRecordRoute } from '@/features/programme/routes'
import { isValidId } from '@/features/programme/values'
import { onHide, push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { useShare, type ShareSubject } from '@/services/share'
import type { RecordKeys } from './recordRoute'
import type { RecordPage } from './useRecordPage'

/**
 * Lets the user send links to a record to people outside the app. Homework can be shared by everybody who sees it. A
 * reframe answer is private at first: its author makes it visible to the class, and then sends the link.
 */
export function useRecordSharing({ route, record, pageState, reloadRecord }: RecordPage) {
  const shareSheet = useShare(
    { path: '' }, // This is never shared, because each call of `open` passes a subject of its own.
    {
      ignoresTitleButton: true, // That button is for managing the homework. See `useManagementButton`.
      onMakePicture: ({ postId }) => push('pages/home/picturePage/PicturePage', { postId, ...route?.keys }),
    },
  )
  onHide(shareSheet.close)

  /** Whether the record is still on screen. An error may have replaced it while a request was running. */
  const isRecordShown = () => !pageState.value

  const shareHomework = useAction(async () => {
    try {
      const latestRecord = await reloadRecord()
      if (isRecordShown()) shareSheet.open(toHomeworkSubject(route!.keys, latestRecord))
    } catch (error) {
      // Some of these errors have a text for the user, such as that of `toHomeworkSubject`.
      toastError(error, getUserMessage(error, '暂时无法分享，请重试'))
    }
  })

  /** Makes a reframe answer visible to the class, or private again. */
  const setSharedWithClass = useAction(async (isShared: boolean) => {
    const { keys } = route!
    try {
      const updatedRecord = await setZarvicTrainingSharing(keys.activityId, keys.studentId, keys.recordId, isShared)
      if (!isRecordShown()) return
      record.value = updatedRecord
      if (isShared) shareSheet.open(toReframeSubject(keys, updatedRecord))
      else toast('已停止分享')
    } catch (error) {
      toastError(error, '分享设置未保存，请重试')
    }
  })

  return { shareSheet, shareHomework, setSharedWithClass }
}

function toHomeworkSubject(keys: RecordKeys, record: ZarvicRecordDetail): ShareSubject {
  const { title, learningDate, avatarUrl, circlePostId } = record
  if (!isValidId(circlePostId)) throw new ZarvicError('作业分享数据暂未就绪')
  const homeworkTitle = keys.recordType === 'REFRAME_TRAINING' ? createReframeTitle(title) : title
  return {
    path: getRecordRoute(keys),
    title: [homeworkTitle, learningDate].filter(Boolean).join('｜'),
    content: '家庭教育学习作业',
    logo: avatarUrl || getPictureUrl('/static/default/defaultHead.png'),
    postId: circlePostId,
    extraTile: 'makePicture',
  }
}

function toReframeSubject(keys: RecordKeys, record: ZarvicRecordDetail): ShareSubject {
  const { shareTitle: title, shareLogo: logo } = getReframeShareInfo(record.title)
  return { path: getRecordRoute(keys), title, logo, content: '家庭教育转念答卷' }
}
