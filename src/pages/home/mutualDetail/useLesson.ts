import { interactUnlock, introduceStudy } from '@/apis/chatLessons'
import { requireData } from '@/apis/http'
import type { InteractIntro, InteractUnlockState } from '@/apis/records/chatLessons'
import { useRequest, onLogin } from '@/composables'
import { back, buildLink, setTitle, switchTab, usePage } from '@/navigation'
import { useShare } from '@/services/share'
import { lacksPhone } from '@/store/session'
import { isLocked } from './chatLines'

export interface Lesson {
  id: string
  /** The user whose link has led here. */
  sharer?: Sharer
  intro: InteractIntro
  lock: InteractUnlockState
}

interface Sharer {
  userId: string
  /** 1 if the account of the sharer had a phone number, otherwise 0. */
  caller: number
}

/** The lesson that the page shows, with functions to share it and to leave it. */
export function useLesson() {
  const page = usePage()
  const { id = '', promoteId, caller } = page.query
  const sharer: Sharer | undefined = promoteId ? { userId: promoteId, caller: Number(caller) || 0 } : undefined

  const lesson = useRequest(async (): Promise<Lesson> => {
    const lock = requireData(await interactUnlock({ learnId: id }))
    const introRequest = introduceStudy({ interactId: id, parentId: sharer?.userId, parentStatus: sharer?.caller })
    const intro = requireData(await introRequest)
    setTitle('对方正在输入...', page) // As in a chat with a person who is typing.
    return { id, sharer, lock, intro }
  })

  // For a guest, the lesson is always locked. But the user may have unlocked it before.
  onLogin(() => {
    if (!lesson.data.value || !isLocked(lesson.data.value.lock)) return
    lesson.reset()
    void lesson.reload()
  })

  const share = useShare(
    () => {
      const { title = '', describe, img } = lesson.data.value?.intro ?? {}
      const path = buildLink(page.path, { id, caller: lacksPhone() ? undefined : 1 })
      return { path, title: `3分钟互动游戏，${title}`, content: describe, logo: img, interactId: id }
    },
    { directTile: 'chat' },
  )
  const shareLesson = () => share.open()

  /** Leads to further lessons. Users who have come by a shared link have no list of lessons to go back to. */
  async function openMoreLessons() {
    const hasReturned = !sharer && (await back()).ok
    if (!hasReturned) await switchTab('pages/index/Index')
  }

  return { lesson, shareLesson, openMoreLessons }
}
