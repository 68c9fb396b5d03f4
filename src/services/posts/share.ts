import type { CirclePost } from '@/apis/records/circle'
import { push } from '@/navigation'
import type { ShareSubject } from '@/services/share'
import { getFirstCharacters } from '@/utils/truncate'
import { POST_PAGE } from './post'

const MAX_SUMMARY_LENGTH = 20

type SharedPost = Pick<CirclePost, 'postId' | 'postContent' | 'shareMainImgUrl'>

/** What `useShare` needs to share a post. */
export const toPostShareSubject = ({ postId, postContent, shareMainImgUrl }: SharedPost): ShareSubject => ({
  path: `/${POST_PAGE}?postId=${postId}`,
  title: 'Velmora学习圈',
  content: getFirstCharacters(postContent, MAX_SUMMARY_LENGTH),
  logo: shareMainImgUrl,
  postId,
  extraTile: 'makePicture',
})

/** Opens the page that draws a picture of the post. For the option `onMakePicture` of `useShare`. */
export const openPostPoster = ({ postId }: ShareSubject) => push('pages/home/picturePage/PicturePage', { postId })
