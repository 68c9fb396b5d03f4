import { requireData } from '@/apis/http'
import { interactUnlock, introduceStudy } from '@/apis/interactLearning'
import { useRequest } from '@/composables'
import { onLogin } from '@/composables/useRequest'
import { buildLink, back, setTitle, switchTab, usePage } from '@/navigation'
import { useShare } from '@/services/share'
import { lacksPhoneStrictly } from '@/store/session'
import { isLocked } from './script'
import type { Lesson } from './useChat'

/** The lesson that the address names, and the ways out of it. */
export function useLesson() {
  const page = usePage()
  const { id = '' } = page.query
  const sharer = page.query.promoteId || undefined
  const caller = sharer ? Number(page.query.caller) || 0 : undefined

  const record = useRequest(async (): Promise<Lesson> => {
    const lock = requireData(await interactUnlock({ learnId: id }))
    const intro = requireData(await introduceStudy({ interactId: id, parentId: sharer, parentStatus: caller }))
    setTitle('对方正在输入...', page)
    return { id, sharer, caller, lock, intro }
  })

  // The lock was a guest's: the member may have helped friends before.
  onLogin(() => {
    if (!record.data.value || !isLocked(record.data.value.lock)) return
    record.reset()
    void record.reload()
  })

  const share = useShare(
    () => {
      const { title = '', describe, img } = record.data.value?.intro ?? {}
      const path = buildLink(page.path, { id, caller: lacksPhoneStrictly() ? undefined : 1 })
      return { path, title: `3分钟互动游戏，${title}`, content: describe, logo: img, interactId: id }
    },
    { directTile: 'chat' },
  )

  return {
    record,
    share: () => share.open(),
    /** Whoever came by a shared link has no list to go back to. */
    async learnMore() {
      if (sharer || !(await back()).ok) await switchTab('pages/index/Index')
    },
  }
}
