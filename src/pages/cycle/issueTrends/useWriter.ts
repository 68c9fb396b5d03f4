import { computed, shallowRef } from 'vue'
import { getLearningCircleDraft, saveLearningCircle } from '@/apis/circle'
import { RequestError, type Fields } from '@/apis/http'
import { usePostEditor } from '@/features/circle/editor/usePostEditor'
import { useAction, useLater } from '@/habits'
import { relaunch } from '@/navigation'
import { toast } from '@/platform/feedback'
import { CIRCLE_CODE, CIRCLE_PAGE } from '@/services/posts/post'
import { goOn } from '@/services/wayOut'
import { passGate } from '@/store/gate'
import { isEnoughFor } from './rules'

export interface ChosenForum {
  forumId: number
  forumName?: string
}

/** A post for a forum of the member's choice, and the one draft that the server keeps. */
export function useWriter() {
  const later = useLater()
  const forum = shallowRef<ChosenForum>()
  const editor = usePostEditor({
    enough: (has) => isEnoughFor(Number(forum.value?.forumId), has),
    send: ({ content, imgList }) =>
      submit({ state: true, content, forumId: forum.value?.forumId, imgList: imgList.length ? imgList : undefined }),
    done: () => later(0, () => relaunch(CIRCLE_PAGE)),
  })
  const { text, refused, has, locked } = editor

  async function fetchDraft() {
    const draft = await getLearningCircleDraft({}, { ignoreToast: true }).catch(() => undefined)
    if (!draft?.content) return
    if (!text.value.trim()) text.value = draft.content
    if (draft.sensitiveWord?.length) refused.value = { text: draft.content, words: draft.sensitiveWord }
  }
  void fetchDraft()

  /** Of a text with refused words the server keeps a draft, which names them. */
  async function submit(fields: Fields): Promise<boolean> {
    try {
      await saveLearningCircle(fields)
      return true
    } catch (error) {
      if (!(error instanceof RequestError && error.code === CIRCLE_CODE.REFUSED_WORDS)) throw error
      later(500, fetchDraft)
      return false
    }
  }

  const blank = computed(() => !has.value.text && !has.value.pictures)
  /** While the page waits to be left, a second tap saves only what has changed. */
  let saved: string | undefined
  const saveDraft = useAction(async () => {
    if (blank.value) return toast('请输入内容或添加图片后再保存草稿')
    const content = text.value.trim()
    if (locked.value || content === saved || !passGate()) return
    try {
      if (!(await submit({ state: false, content }))) return
      saved = content
      toast('草稿保存成功')
      // Whoever has written on meanwhile stays, or those words would be lost.
      later(1000, () => text.value.trim() === content && goOn())
    } catch (error) {
      if (!(error instanceof RequestError && error.handled)) toast('保存失败')
    }
  })

  return { editor, forum, blank, saveDraft }
}
