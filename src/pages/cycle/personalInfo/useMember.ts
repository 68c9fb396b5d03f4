import { shallowRef } from 'vue'
import { getHomeworkPostList, learningCircleUserInfo, saveBlacklist } from '@/apis/circle'
import { usePosts } from '@/components/posts/usePosts'
import { followMember } from '@/features/circle/people'
import { useAction, useRecord } from '@/habits'
import { onceLoggedIn } from '@/habits/useRecord'
import { usePage } from '@/navigation'
import { showModal } from '@/platform/feedback'
import { LIST, type ListType } from '@/services/posts/own'
import { passGate } from '@/store/gate'
import { VIEWER } from './profile'

/** The member whose page it is: their profile, and what they wrote. */
export function useMember() {
  const searchUserId = Number(usePage().query.id) || 0
  const profile = useRecord(() => learningCircleUserInfo({ searchUserId }))

  const list = shallowRef<ListType>(LIST.HOMEWORK)
  const posts = usePosts((page, type: ListType) => getHomeworkPostList({ searchUserId, ...page, type }), {
    size: 30,
    filter: () => list.value,
  })
  // A guest was told nothing of their own likes, follows and rights.
  onceLoggedIn(() => Promise.all([profile.reload(), posts.reload()]))

  function showList(type: ListType) {
    if (type === list.value) return
    list.value = type
    void posts.reload({ clear: true })
  }

  const follow = useAction(async () => {
    if (!passGate()) return
    const following = profile.data.value?.submit !== VIEWER.FOLLOWS
    await followMember(searchUserId, following)
    // It holds even if the fresh counts don't come.
    profile.data.value = { ...profile.data.value, submit: Number(following) }
    await profile.reload()
  })

  const mute = useAction(async () => {
    const texts = '禁止后该用户将无法发帖及回复，若要恢复请前往管理后台操作'
    if (profile.data.value?.isMute || !(await showModal({ title: '温馨提示', texts, confirmText: '确认' }))) return
    await saveBlacklist({ blacklistUserId: searchUserId })
    profile.data.value = { ...profile.data.value, isMute: true }
  })

  return { searchUserId, profile, list, posts, showList, follow, mute }
}
