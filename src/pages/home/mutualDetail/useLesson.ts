import { interactUnlock, introduceStudy } from '@/apis/chatLessons'
import { requireData } from '@/apis/http'
import type { ChatLessonIntro, ChatLessonLock } from '@/apis/records/chatLessons'
import { useRequest, onLogin } from '@/composables'
import { back, buildLink, setTitle, switchTab, usePage } from '@/navigation'
import { useShare } from '@/services/share'
import { lacksPhoneNumber } from '@/store/session'
import { isLocked } from './lessonLock'

export interface Lesson {
  id: string
  /** The user whose link has led here. */
  sharer?: Sharer
  intro: ChatLessonIntro
  /** Whether the lesson is locked, and how many friends have to help to unlock it. */
  lock: ChatLessonLock
}

interface Sharer {
  userId: string
  /** Whether the sharer's account had a phone number. If so, the query of the link contains `caller=1`. */
  hadPhone: boolean
}

/** The lesson that the page shows, with functions to share it and to leave it. */
export function useLesson() {
  const page = usePage()
  const { id = '', promoteId, caller } = page.query
  const sharer: Sharer | undefined = promoteId ? { userId: promoteId, hadPhone: caller === '1' } : undefined

  const lessonRequest = useRequest(async (): Promise<Lesson> => {
    const lock = requireData(await interactUnlock({ learnId: id })) // Despite its name, it unlocks nothing.
    // `introduceStudy` also counts a visit, so it is only sent after `interactUnlock` has succeeded.
    const sharerFields = sharer && { parentId: sharer.userId, parentStatus: Number(sharer.hadPhone) }
    const intro = requireData(await introduceStudy({ interactId: id, ...sharerFields }))
    setTitle('对方正在输入...', page) // The whole lesson looks like a chat with a person who is typing.
    return { id, sharer, lock, intro }
  })

  // Guests always get a locked lesson. After the login it is loaded again, because the user may have unlocked it
  // before.
  onLogin(() => {
    const lesson = lessonRequest.data.value
    if (!lesson || !isLocked(lesson.lock)) return
    lessonRequest.reset()
    void lessonRequest.reload()
  })

  const share = useShare(
    () => {
      const { title = '', describe, img } = lessonRequest.data.value?.intro ?? {}
      const path = buildLink(page.path, { id, caller: lacksPhoneNumber() ? undefined : 1 })
      return { path, title: `3分钟互动游戏，${title}`, content: describe, logo: img, interactId: id }
    },
    { directTile: 'chat' }, // The lesson is shared with a WeChat chat, without a choice of targets.
  )
  const shareLesson = () => share.open()

  /**
   * Goes back to the list of lessons. Users who have come by a shared link have no such list, and get to the home tab.
   */
  async function openMoreLessons() {
    if (!sharer) {
      const { ok: hasGoneBack } = await back()
      if (hasGoneBack) return
    }
    await switchTab('pages/index/Index')
  }

  return { lessonRequest, shareLesson, openMoreLessons }
}
