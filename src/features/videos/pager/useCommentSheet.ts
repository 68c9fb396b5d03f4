import { shallowReactive, watch } from 'vue'
import { messageValid } from '@/apis/study'
import { passGate } from '@/store/gate'
import type { HandedComment, Highlight } from '../comments/useComments'
import type { Video } from '../video'

/** Whose comments are open. Those of a handed-over comment open by themselves, if it is still there. */
export function useCommentSheet(current: () => Video | undefined, handed?: HandedComment) {
  const sheet = shallowReactive({
    video: undefined as Video | undefined,
    highlight: undefined as Highlight | undefined,
    open(video: Video, highlight?: Highlight) {
      if (passGate()) Object.assign(sheet, { video, highlight })
    },
    close() {
      sheet.video = sheet.highlight = undefined
    },
  })

  async function openHanded({ videoId, commentId, replyId }: HandedComment) {
    if (current()?.id !== videoId) return
    const valid = await messageValid({ homeworkId: commentId, replyId }).catch(() => null)
    const video = current()
    if (valid?.homeworkValid && video?.id === videoId)
      sheet.open(video, { commentId, replyId: valid.replyValid ? replyId : undefined })
  }
  if (handed) watch(current, () => openHanded(handed), { once: true })

  return sheet
}
