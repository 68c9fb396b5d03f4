import { shallowRef } from 'vue'
import { getLearningCircleDraft, saveLearningCircle } from '@/apis/circle'
import { usePostEditor } from '@/components/writing/usePostEditor'
import { useLater } from '@/habits'
import { relaunch } from '@/navigation'
import { toast } from '@/platform/feedback'
import { CIRCLE_PAGE } from '@/services/posts/post'
import { goOn } from '@/services/wayOut'
import { passGate } from '@/store/gate'
import { lackOf } from './rules'

export interface ChosenForum {
  forumId: number
  forumName?: string
}

/** A post for a forum of the member's choice, and the one draft of its text that the server keeps. */
export function usePost() {
  const later = useLater()
  const forum = shallowRef<ChosenForum>()

  const editor = usePostEditor({
    about: 'post',
    choices: () => forum.value?.forumId,
    lacks: (has) => lackOf(Number(forum.value?.forumId), has),
    async staged() {
      const found = await getLearningCircleDraft({}, { ignoreToast: true })
      return { text: found?.content, words: found?.sensitiveWord }
    },
    send: ({ content, imgList }, signal) =>
      saveLearningCircle(
        { state: true, content, forumId: forum.value?.forumId, imgList: imgList.length ? imgList : undefined },
        { signal },
      ),
    done: () => later(0, () => relaunch(CIRCLE_PAGE)),
    save: (content) => saveLearningCircle({ state: false, content }),
    saved() {
      const { text, has, staged } = editor
      const kept = text.value.trim()
      staged.data.value = { text: kept }
      if (!kept) return toast('草稿已清空')
      // The server keeps no pictures, so whoever has picked some stays with them.
      if (has.value.pictures) return toast('文字已存为草稿，图片不会保存')
      toast('草稿保存成功')
      // Whoever has gone on meanwhile stays, too.
      const chosen = forum.value
      later(1000, () => text.value.trim() === kept && forum.value === chosen && goOn())
    },
  })

  const { has, staged, locked } = editor
  /** An emptied box throws the saved draft away. */
  const savable = () => has.value.text || Boolean(staged.data.value?.text)
  async function saveDraft() {
    if (!savable())
      return toast(has.value.pictures ? '草稿只保存文字，请先输入内容' : '请输入内容或添加图片后再保存草稿')
    if (!locked.value && passGate()) await editor.save()
  }
  return { editor, forum, saveDraft, savable }
}
