import { shallowRef } from 'vue'
import { getHomeworkPostList, getCircleProfile, requestMute } from '@/apis/circle'
import { POST_LIST_TYPE, type PostListType } from '@/apis/records/circle'
import { PROFILE_RELATION } from '@/apis/records/circleUsers'
import { usePosts } from '@/components/posts/usePosts'
import { onLogin, useAction, useRequest } from '@/composables'
import { setFollowing } from '@/features/circle/users'
import { usePage } from '@/navigation'
import { showModal } from '@/platform/feedback'
import { requireLoginAndPhoneNumber } from '@/store/gate'

/** The profile and the posts of the user whom the page shows. */
export function useProfile() {
  /** The user whom the page shows. The server calls this id `searchUserId`. */
  const searchUserId = Number(usePage().query.id) || 0
  const profileRequest = useRequest(() => getCircleProfile({ searchUserId }))

  const selectedListType = shallowRef<PostListType>(POST_LIST_TYPE.HOMEWORK)
  const posts = usePosts(
    (pageRequest, listType: PostListType) => getHomeworkPostList({ searchUserId, ...pageRequest, type: listType }),
    { pageSize: 30, getFilter: () => selectedListType.value },
  )
  // What was loaded for a guest lacks the user's likes, follows and rights as a moderator.
  onLogin(() => Promise.all([profileRequest.reload(), posts.reload()]))

  function selectListType(listType: PostListType) {
    if (listType === selectedListType.value) return
    selectedListType.value = listType
    void posts.reload({ clear: true })
  }

  /** Returns the profile. Only for its buttons, which don't appear before it has loaded. */
  const getLoadedProfile = () => profileRequest.data.value!

  const toggleFollowing = useAction(async () => {
    if (!requireLoginAndPhoneNumber()) return
    const { submit: relation } = getLoadedProfile()
    const shouldFollow = relation !== PROFILE_RELATION.FOLLOWING
    await setFollowing(searchUserId, shouldFollow)
    // The button has to change even if the profile, with its new number of followers, can't be loaded.
    const newRelation = shouldFollow ? PROFILE_RELATION.FOLLOWING : PROFILE_RELATION.NOT_FOLLOWING
    profileRequest.data.value = { ...getLoadedProfile(), submit: newRelation }
    await profileRequest.reload()
  })

  const muteUser = useAction(async () => {
    if (getLoadedProfile().isMute) return // The button then only says that the user is muted.
    const question = '禁止后该用户将无法发帖及回复，若要恢复请前往管理后台操作'
    const isConfirmed = await showModal({ title: '温馨提示', texts: question, confirmText: '确认' })
    if (!isConfirmed) return
    await requestMute({ blacklistUserId: searchUserId })
    profileRequest.data.value = { ...getLoadedProfile(), isMute: true }
  })

  return { searchUserId, profileRequest, selectedListType, posts, selectListType, toggleFollowing, muteUser }
}
