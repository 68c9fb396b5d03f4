import { shallowRef } from 'vue'
import { getPostDraft, savePost } from '@/apis/circle'
import type { SelectedForum } from '@/apis/records/circle'
import { usePostEditor } from '@/components/writing/usePostEditor'
import { usePageTimeout, useRunWhenOnTop } from '@/composables'
import { relaunch } from '@/navigation'
import { toast } from '@/platform/feedback'
import { goBackOrHome } from '@/services/leavePage'
import { CIRCLE_PAGE } from '@/services/posts/post'
import { requireLoginAndPhoneNumber } from '@/store/gate'
import { getMissingInputMessage } from './getMissingInputMessage'

/** How long the page stays open after a draft was saved. */
export const LEAVE_DELAY_MS = 1000

/** The `state` of a request that saves a post: whether the post is published. */
const SAVE_STATE = { PUBLISHED: true, DRAFT: false }

/** A new post for a forum that the user selects. The server can store one draft per user, but only the text. */
export function useNewPost() {
  const runLater = usePageTimeout()
  const runWhenOnTop = useRunWhenOnTop()
  const selectedForum = shallowRef<SelectedForum>()

  const editor = usePostEditor({
    draftKey: 'post',
    getSelection: () => selectedForum.value?.forumId,
    getMissingInputMessage: (inputs) => getMissingInputMessage(selectedForum.value?.forumId, inputs),
    async fetchServerDraft() {
      const draft = await getPostDraft({}, { ignoreToast: true })
      return { text: draft?.content, sensitiveWords: draft?.sensitiveWord }
    },
    send({ content, imgList }, signal) {
      const forumId = selectedForum.value?.forumId
      const pictures = imgList.length ? imgList : undefined // Without pictures, the field is left out.
      return savePost({ state: SAVE_STATE.PUBLISHED, content, forumId, imgList: pictures }, { signal })
    },
    onSuccess: () => runWhenOnTop(() => relaunch(CIRCLE_PAGE)),
    saveServerDraft: (content) => savePost({ state: SAVE_STATE.DRAFT, content }),
    onDraftSaved,
  })
  const { text, inputs, serverDraft, isLocked } = editor

  function onDraftSaved(savedText: string) {
    serverDraft.data.value = { text: savedText }
    if (!savedText) {
      toast('草稿已清空')
    } else if (inputs.value.hasPictures) {
      toast('文字已存为草稿，图片不会保存') // The page stays open, because closing it would lose the pictures.
    } else {
      toast('草稿保存成功')
      leaveUnlessContinued(savedText)
    }
  }

  /** Closes the page after a moment, unless the user goes on with the post. */
  function leaveUnlessContinued(savedText: string) {
    const forumWhenSaved = selectedForum.value
    runLater(LEAVE_DELAY_MS, () => {
      const hasNewText = text.value.trim() !== savedText
      const hasNewForum = selectedForum.value !== forumWhenSaved
      const hasContinued = hasNewText || hasNewForum || inputs.value.hasPictures
      if (!hasContinued) return goBackOrHome()
    })
  }

  /**
   * Whether there is anything to save. If the server has a draft, that includes an empty text, which deletes the draft.
   */
  const canSaveDraft = () => inputs.value.hasText || Boolean(serverDraft.data.value?.text)

  async function saveDraft() {
    if (!canSaveDraft()) {
      const { hasPictures } = inputs.value
      return toast(hasPictures ? '草稿只保存文字，请先输入内容' : '请输入内容或添加图片后再保存草稿')
    }
    if (!isLocked.value && requireLoginAndPhoneNumber()) await editor.saveDraft()
  }

  return { editor, selectedForum, canSaveDraft, saveDraft }
}
