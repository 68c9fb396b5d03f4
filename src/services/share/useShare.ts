import { shallowReactive, shallowRef, toValue, type MaybeRefOrGetter } from 'vue'
import { getShareSetting } from '@/apis/share'
import type { ShareSettings } from '@/apis/records/share'
import { onShow, onTitleButton, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { shareTo, type ShareTarget } from '@/platform/share'
import { onLoginEnd, getUserId } from '@/store/session'
import { runWhenIdle } from '@/utils/wait'
import { countShare, reportShareTap, type PointsMember } from './counters'
import { getShareTiles, toLinkCard, type ShareSubject, type ShareTile } from './message'
import { requireWechat } from './wechat'

/**
 * The state and the actions of `SharePopup`. `useShare` returns them. A page with its own way to share creates them.
 */
export interface ShareSheet {
  shown: boolean
  readonly tiles: ShareTile[]
  /** The user tapped a tile. */
  choose(tile: ShareTile): unknown
  close(): void
}

export interface Share extends ShareSheet {
  /** Opens the sheet for the page itself or, with a subject, for something on it, such as a post. */
  open(subject?: ShareSubject): void
}

/** The `type` of all pages for which the server has no settings of their own. */
const GENERAL_TYPE = 1

/** The share button is the first one in the title bar. */
const SHARE_BUTTON_INDEX = 0

export interface ShareOptions {
  /** The server has share settings for each type of page. They supply the texts that a subject lacks. */
  type?: MaybeRefOrGetter<number | string | undefined>
  /** The author of the shared courses, if the share settings depend on it. */
  writerId?: MaybeRefOrGetter<number | string | undefined>
  /** Shares by this tile at once, without opening the sheet. */
  directTile?: MaybeRefOrGetter<ShareTile | undefined>
  /** This page can't be shared. The buttons in the title bar only say so. */
  isForbidden?: MaybeRefOrGetter<boolean>
  /** The page reacts to the title bar's share button itself. */
  handlesTitleButton?: boolean
  /** The user who gets points for the share. */
  pointsMember?: MaybeRefOrGetter<PointsMember | undefined>
  /** The user tapped the tile `makePicture`. */
  makePicture?(subject: ShareSubject): unknown
  /** The user tapped the tile `savePicture`. */
  savePicture?(subject: ShareSubject): unknown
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
  let settings: ShareSettings = {}
  /** Set if the user shares something on the page, such as a post, and not the page itself. */
  const openedSubject = shallowRef<ShareSubject>()
  const getSubject = () => openedSubject.value ?? toValue(pageSubject)
  let isSharing = false

  async function loadSettings() {
    const userId = getUserId()
    const type = toValue(options.type) || GENERAL_TYPE
    const response = await getShareSetting({ type, writerId: toValue(options.writerId) }).catch(() => undefined)
    // The settings contain the id of the user, so they can't be used after a change of user.
    if (response && getUserId() === userId) settings = response
  }
  onShow(async () => {
    // The user has returned from the other app. If they haven't shared anything there, `send` may never end.
    isSharing = false
    await new Promise<void>(runWhenIdle) // the page's own requests go first
    await loadSettings()
  })
  onLoginEnd(() => {
    settings = {} // a tab page stays open for the next user
  })
  if (!options.handlesTitleButton) {
    onTitleButton((buttonIndex) => {
      if (toValue(options.isForbidden)) toast('此页面禁止分享')
      else if (buttonIndex === SHARE_BUTTON_INDEX) share.open()
    })
  }

  async function choose(tile: ShareTile) {
    if (isSharing) return
    isSharing = true
    share.shown = false
    const subject = getSubject()
    try {
      const needsWechat = tile === 'chat' || tile === 'moments'
      if (needsWechat && !(await requireWechat())) return
      reportShareTap(page.path, subject)
      if (tile === 'makePicture') await options.makePicture?.(subject)
      else if (tile === 'savePicture') await options.savePicture?.(subject)
      else await send(tile, subject)
    } finally {
      isSharing = false
    }
  }

  async function send(target: ShareTarget, subject: ShareSubject) {
    countShare(subject, toValue(options.pointsMember))
    const message = await createMessage(target, subject)
    await shareTo(target, message).catch(() => undefined) // the user has canceled sharing in the other app
  }

  async function createMessage(target: ShareTarget, subject: ShareSubject) {
    const acceptsPicture = target !== 'wecom' || subject.sendsPictureToWecom
    if (subject.picture && acceptsPicture) return { pictureUrl: subject.picture, filename: '推荐学习' }

    // The title comes from the settings. These may have failed to load, or still be loading.
    const lacksTitle = subject.title === undefined && settings.shareTitle === undefined
    if (lacksTitle) await loadSettings()
    return toLinkCard(subject, settings, getUserId())
  }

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
      openedSubject.value = subject
      const directTile = toValue(options.directTile)
      if (directTile) void choose(directTile)
      else share.shown = true
    },
  })
  return share
}
