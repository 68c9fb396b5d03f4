import { shallowRef } from 'vue'
import { getHomeworkPostList, learningCircleUserInfo, saveBlacklist } from '@/apis/circle'
import { POST_LIST_TYPE, type PostListType } from '@/apis/records/circle'
import { PROFILE_RELATION } from '@/apis/records/circleUsers'
import { usePosts } from '@/components/posts/usePosts'
import { useAction, useRequest, onLogin } from '@/composables'
import { setFollowing } from '@/features/circle/users'
import { usePage } from '@/navigation'
import { showModal } from '@/platform/feedback'
import { requireLoginAndPhone } from '@/store/gate'

/** The profile and the posts of the user whom the page shows. */
export function useProfile() {
  const searchUserId = Number(usePage().query.id) || 0
  const profile = useRequest(() => learningCircleUserInfo({ searchUserId }))

  const selectedList = shallowRef<PostListType>(POST_LIST_TYPE.HOMEWORK)
  const posts = usePosts((page, type: PostListType) => getHomeworkPostList({ searchUserId, ...page, type }), {
    pageSize: 30,
    getFilter: () => selectedList.value,
  })
  // For guests, the server leaves out what depends on the user: likes, follows and moderators' rights.
  onLogin(() => Promise.all([profile.reload(), posts.reload()]))

  function showList(list: PostListType) {
    if (list === selectedList.value) return
    selectedList.value = list
    void posts.reload({ clear: true })
  }

  const toggleFollowing = useAction(async () => {
    if (!requireLoginAndPhone()) return
    const isFollowing = profile.data.value?.submit !== PROFILE_RELATION.FOLLOWING
    await setFollowing(searchUserId, isFollowing)
    // The button has to change even if the profile, with its new number of followers, can't be loaded.
    const newRelation = isFollowing ? PROFILE_RELATION.FOLLOWING : PROFILE_RELATION.NOT_FOLLOWING
    profile.data.value = { ...profile.data.value, submit: newRelation }
    await profile.reload()
  })

  const muteUser = useAction(async () => {
    if (profile.data.value?.isMute) return
    const texts = '禁止后该用户将无法发帖及回复，若要恢复请前往管理后台操作'
    const isConfirmed = await showModal({ title: '温馨提示', texts, confirmText: '确认' })
    if (!isConfirmed) return
    await saveBlacklist({ blacklistUserId: searchUserId })
    profile.data.value = { ...profile.data.value, isMute: true }
  })

  return { searchUserId, profile, selectedList, posts, showList, toggleFollowing, muteUser }
}
