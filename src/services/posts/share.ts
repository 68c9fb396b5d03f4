import type { CirclePost } from '@/apis/records/circle'
import { push } from '@/navigation'
import type { ShareSubject } from '@/services/share'
import { firstLetters } from '@/utils/shorten'
import { POST_PAGE } from './post'

const SUMMARY = 20

type Shared = Pick<CirclePost, 'postId' | 'postContent' | 'shareMainImgUrl'>

/** A post as it goes out through the share sheet, wherever it stands. */
export const postSubject = ({ postId, postContent, shareMainImgUrl }: Shared): ShareSubject => ({
  path: `/${POST_PAGE}?postId=${postId}`,
  title: 'Velmora学习圈',
  content: firstLetters(postContent, SUMMARY),
  logo: shareMainImgUrl,
  postId,
  extra: 'picture',
})

/** For `useShare`'s `makePicture`. */
export const openPostPoster = ({ postId }: ShareSubject) => push('pages/home/picturePage/PicturePage', { postId })
