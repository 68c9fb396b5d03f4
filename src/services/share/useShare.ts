import { shallowReactive, shallowRef, toValue, type MaybeRefOrGetter } from 'vue'
import { onShow, onTitleButton, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { shareTo, type ShareTarget } from '@/platform/share'
import { getUserId } from '@/store/session'
import { countShare, reportShareTap, type PointsMember } from './counters'
import { getShareTiles, toLinkCard, type ShareSubject, type ShareTile } from './message'
import { useShareSettings, type ShareSettingsOptions } from './useShareSettings'
import { requireWechat } from './wechat'

/**
 * The state and the actions of `SharePopup`. `useShare` returns them. A page with its own way to share creates them.
 */
export interface ShareSheet {
  shown: boolean
  readonly tiles: ShareTile[]
  /** Shares by this tile. The sheet calls this when the user taps one. */
  choose(tile: ShareTile): unknown
  close(): void
}

export interface Share extends ShareSheet {
  /** Opens the sheet for the page itself or, with a subject, for something on it, such as a post. */
  open(subject?: ShareSubject): void
}

/** The share button is the first one in the title bar. */
const SHARE_BUTTON_INDEX = 0

/** The name of the file that WeCom gets for a picture. */
const PICTURE_NAME = '推荐学习'

export interface ShareOptions extends ShareSettingsOptions {
  /** Shares by this tile immediately, without opening the sheet. */
  directTile?: MaybeRefOrGetter<ShareTile | undefined>
  /** If true, the page can't be shared, and the buttons in the title bar only say so. */
  isForbidden?: MaybeRefOrGetter<boolean>
  /** If true, the title bar's buttons are left to the page, and `isForbidden` has no effect. */
  ignoresTitleButton?: boolean
  /** The user who gets points for the share. */
  pointsMember?: MaybeRefOrGetter<PointsMember | undefined>
  /** Called when the user taps the tile `makePicture`. */
  onMakePicture?(subject: ShareSubject): unknown
  /** Called when the user taps the tile `savePicture`. */
  onSavePicture?(subject: ShareSubject): unknown
}

/**
 * Lets the user share the page, by the title bar's share button or by the page's own buttons, and things on the page:
 *
 *     const share = useShare(() => ({
 *       path: `/pages/home/courseDetail/CourseDetail?courseId=${id}`,
 *       title: course.value?.shareTitle,
 *     }))
 *     <SharePopup :share="share" />
 *     share.open({ path: `/${POST_PAGE}?postId=${postId}`, title, postId, extraTile: 'makePicture' })
 */
export function useShare(pageSubject: MaybeRefOrGetter<ShareSubject>, options: ShareOptions = {}): Share {
  const page = usePage()
  const { getSettings, loadSettings } = useShareSettings(options)

  /** Set if the user shares something on the page, such as a post, and not the page itself. */
  const subjectOnPage = shallowRef<ShareSubject>()
  const getSubject = () => subjectOnPage.value ?? toValue(pageSubject)

  const share = shallowReactive<Share>({
    shown: false,
    get tiles() {
      return getShareTiles(getSubject())
    },
    choose,
    close() {
      share.shown = false
    },
    open(subject) {
      subjectOnPage.value = subject
      const directTile = toValue(options.directTile)
      if (directTile) void choose(directTile)
      else share.shown = true
    },
  })

  if (!options.ignoresTitleButton) {
    onTitleButton((buttonIndex) => {
      if (toValue(options.isForbidden)) toast('此页面禁止分享')
      else if (buttonIndex === SHARE_BUTTON_INDEX) share.open()
    })
  }

  /** Whether the user is sharing something. Further taps are ignored until that is done. */
  let isSharing = false
  onShow(() => {
    // The user has returned from the other app. If they haven't shared anything there, `sendToApp` may never end.
    isSharing = false
  })

  async function choose(tile: ShareTile) {
    if (isSharing) return
    isSharing = true
    share.shown = false
    const subject = getSubject()
    try {
      const needsWechat = tile === 'chat' || tile === 'moments'
      if (needsWechat && !(await requireWechat())) return
      reportShareTap(page.path, subject)
      if (tile === 'makePicture') await options.onMakePicture?.(subject)
      else if (tile === 'savePicture') await options.onSavePicture?.(subject)
      else await sendToApp(tile, subject)
    } finally {
      isSharing = false
    }
  }

  async function sendToApp(target: ShareTarget, subject: ShareSubject) {
    countShare(subject, toValue(options.pointsMember))
    const message = await createMessage(target, subject)
    if (page.view.isClosed) return // The user has left while the settings were loading.
    await shareTo(target, message).catch(() => undefined) // the user has canceled sharing in the other app
  }

  async function createMessage(target: ShareTarget, subject: ShareSubject) {
    const acceptsPicture = target !== 'wecom' || subject.sendsPictureToWecom
    if (subject.picture && acceptsPicture) return { pictureUrl: subject.picture, filename: PICTURE_NAME }

    // The settings may have failed to load, or still be loading. A link needs a title, so the user has to wait for
    // them. Without a text or a logo, the link still works.
    const lacksTitle = subject.title === undefined && getSettings().shareTitle === undefined
    if (lacksTitle) await loadSettings()
    return toLinkCard(subject, getSettings(), getUserId())
  }

  return share
}
