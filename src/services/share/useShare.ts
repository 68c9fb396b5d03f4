import { shallowReactive, toValue, type MaybeRefOrGetter } from 'vue'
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

/** What `SharePopup` needs. A page that sends in its own way passes such an object in place of `useShare`'s. */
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

/** The share settings for pages that have none of their own. */
const GENERAL_SETTINGS = 1

export interface ShareOptions {
  /** Number of the server's share settings for this page. They supply the texts that a subject lacks. */
  type?: MaybeRefOrGetter<number | string | undefined>
  /** The author of the shared courses, if the share settings depend on it. */
  writerId?: MaybeRefOrGetter<number | string | undefined>
  /** Shares by this tile at once, without opening the sheet. */
  directTile?: MaybeRefOrGetter<ShareTile | undefined>
  /** The title bar's share button only says that this page can't be shared. */
  isForbidden?: MaybeRefOrGetter<boolean>
  /** The page reacts to the title bar's share button itself. */
  handlesTitleButton?: boolean
  /** The user who gets points for the share. */
  pointsMember?: MaybeRefOrGetter<PointsMember | undefined>
  /** Called for the tile "picture". */
  makePicture?(subject: ShareSubject): unknown
  /** Called for the tile "save". */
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
 *     share.open({ path: `/pages/cycle/trendDetail/TrendDetail?postId=${postId}`, title, postId, extraTile: 'picture' })
 */
export function useShare(pageSubject: MaybeRefOrGetter<ShareSubject>, options: ShareOptions = {}): Share {
  const page = usePage()
  let settings: ShareSettings = {}
  /** What the user shares. Missing if it is the page itself. */
  let openedSubject: ShareSubject | undefined
  let isSharing = false

  async function loadSettings() {
    const type = toValue(options.type) || GENERAL_SETTINGS
    const writerId = toValue(options.writerId)
    const response = await getShareSetting({ type, writerId }).catch(() => undefined)
    settings = response ?? settings
  }
  onShow(async () => {
    // The user has returned from the other app. If they haven't shared anything there, `send` may never end.
    isSharing = false
    await new Promise<void>(runWhenIdle) // the page's own requests go first
    await loadSettings()
  })
  onLoginEnd(() => {
    settings = {} // the settings contain the user's id, and a tab page stays open for the next user
  })
  if (!options.handlesTitleButton) {
    onTitleButton((index) => {
      const isShareButton = index === 0
      if (toValue(options.isForbidden)) toast('此页面禁止分享')
      else if (isShareButton) share.open()
    })
  }

  async function choose(tile: ShareTile) {
    if (isSharing) return
    isSharing = true
    share.shown = false
    const subject = openedSubject ?? toValue(pageSubject)
    try {
      const needsWechat = tile === 'chat' || tile === 'moments'
      if (needsWechat && !(await requireWechat())) return
      reportShareTap(page.path, subject)
      if (tile === 'picture') await options.makePicture?.(subject)
      else if (tile === 'save') await options.savePicture?.(subject)
      else await send(tile, subject)
    } finally {
      isSharing = false
    }
  }

  async function send(target: ShareTarget, subject: ShareSubject) {
    countShare(subject, toValue(options.pointsMember))
    const { picture, sendsPictureToWecom } = subject
    const sendsPicture = picture && (target !== 'wecom' || sendsPictureToWecom)
    // A link without a title tells nobody anything. The settings may have failed to load, or still be loading.
    const lacksTitle = subject.title === undefined && settings.shareTitle === undefined
    if (!sendsPicture && lacksTitle) await loadSettings()

    const message = sendsPicture ? { picture, name: '推荐学习' } : toLinkCard(subject, settings, getUserId())
    await shareTo(target, message).catch(() => undefined) // the user has canceled sharing in the other app
  }

  const share = shallowReactive<Share>({
    shown: false,
    get tiles() {
      return getShareTiles(openedSubject ?? toValue(pageSubject))
    },
    choose,
    close() {
      share.shown = false
    },
    open(subject) {
      openedSubject = subject
      const directTile = toValue(options.directTile)
      if (directTile) void choose(directTile)
      else share.shown = true
    },
  })
  return share
}
