import { shallowRef } from 'vue'
import { getHomeworkPostList, learningCircleUserInfo as getProfile, saveBlacklist as sendMuting } from '@/apis/circle'
import { POST_LIST_TYPE, type PostListType } from '@/apis/records/circle'
import { PROFILE_RELATION } from '@/apis/records/circleUsers'
import { usePosts } from '@/components/posts/usePosts'
import { onLogin, useAction, useRequest } from '@/composables'
import { setFollowing } from '@/features/circle/users'
import { usePage } from '@/navigation'
import { showModal } from '@/platform/feedback'
import { requireLoginAndPhone } from '@/store/gate'

/** The profile and the posts of the user whom the page shows. */
export function useProfile() {
  /** The id of the user whom the page shows. The server's requests have this name for it. */
  const searchUserId = Number(usePage().query.id) || 0
  const profile = useRequest(() => getProfile({ searchUserId }))

  const selectedListType = shallowRef<PostListType>(POST_LIST_TYPE.HOMEWORK)
  const posts = usePosts(
    (pageRequest, type: PostListType) => getHomeworkPostList({ searchUserId, ...pageRequest, type }),
    { pageSize: 30, getFilter: () => selectedListType.value },
  )
  // Guests get no likes, follows or moderators' rights from the server.
  onLogin(() => Promise.all([profile.reload(), posts.reload()]))

  function selectListType(listType: PostListType) {
    if (listType === selectedListType.value) return
    selectedListType.value = listType
    void posts.reload({ clear: true })
  }

  // The buttons for these actions appear once the profile has loaded.

  const toggleFollowing = useAction(async () => {
    if (!requireLoginAndPhone()) return
    const shouldFollow = profile.data.value?.submit !== PROFILE_RELATION.FOLLOWING
    await setFollowing(searchUserId, shouldFollow)
    // The button has to change even if the profile, with its new number of followers, can't be loaded.
    const newRelation = shouldFollow ? PROFILE_RELATION.FOLLOWING : PROFILE_RELATION.NOT_FOLLOWING
    profile.data.value = { ...profile.data.value, submit: newRelation }
    await profile.reload()
  })

  const muteUser = useAction(async () => {
    if (profile.data.value?.isMute) return
    const texts = '禁止后该用户将无法发帖及回复，若要恢复请前往管理后台操作'
    const isConfirmed = await showModal({ title: '温馨提示', texts, confirmText: '确认' })
    if (!isConfirmed) return
    await sendMuting({ blacklistUserId: searchUserId })
    profile.data.value = { ...profile.data.value, isMute: true }
  })

  return { searchUserId, profile, selectedListType, posts, selectListType, toggleFollowing, muteUser }
}
