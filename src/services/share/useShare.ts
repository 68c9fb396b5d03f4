import { shallowReactive, toValue, type MaybeRefOrGetter } from 'vue'
import { getShareSetting } from '@/apis/share'
import type { ShareSettings } from '@/apis/records/share'
import { onShow, onTitleButton, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { shareTo, type ShareTarget } from '@/platform/share'
import { onLoginEnd, userId } from '@/store/session'
import { whenIdle } from '@/utils/wait'
import { countShare, rewardTap, type PointsMember } from './counters'
import { cardOf, tilesOf, type ShareSubject, type ShareTile } from './message'
import { passWechat } from './wechat'

/** What the share sheet shows. A page that sends in its own way hands it an object of its own. */
export interface ShareSheet {
  shown: boolean
  readonly tiles: ShareTile[]
  choose(tile: ShareTile): unknown
  close(): void
}

export interface Share extends ShareSheet {
  /** Opens the sheet for the page itself, or for something on it, such as a post. */
  open(subject?: ShareSubject): void
}

export interface ShareOptions {
  /** The kind of settings that hold the words for this page; without one the page brings its own. */
  type?: MaybeRefOrGetter<number | string | undefined>
  /** Whose courses are shared, where the settings depend on it. */
  writerId?: MaybeRefOrGetter<number | string | undefined>
  /** Sends this way at once, without a sheet. */
  direct?: MaybeRefOrGetter<ShareTile | undefined>
  forbidden?: MaybeRefOrGetter<boolean>
  /** The page answers the title bar's share button itself. */
  ownButton?: boolean
  pointsMember?: MaybeRefOrGetter<PointsMember | undefined>
  makePicture?(subject: ShareSubject): unknown
  savePicture?(subject: ShareSubject): unknown
}

/**
 * Sharing for a page, its title bar's button included:
 *
 *     const share = useShare(() => ({ path: `/pages/home/courseDetail/CourseDetail?courseId=${id}`, title: course.value?.shareTitle }))
 *     <SharePopup :share="share" />
 *     share.open({ path: `/pages/cycle/trendDetail/TrendDetail?postId=${post.postId}`, title, postId: post.postId, extra: 'picture' })
 */
export function useShare(ofPage: MaybeRefOrGetter<ShareSubject>, options: ShareOptions = {}): Share {
  const page = usePage()
  let settings: ShareSettings = {}
  let chosen: ShareSubject | undefined
  let sending = false

  onShow(async () => {
    sending = false // whoever stays in the other app for a while leaves it without an answer
    await new Promise<void>(whenIdle) // the page itself comes first
    const type = toValue(options.type) || 1
    const writerId = toValue(options.writerId)
    settings = (await getShareSetting({ type, writerId }).catch(() => undefined)) ?? settings
  })
  onLoginEnd(() => {
    settings = {} // they name the sharer, and a tab page outlives its member
  })
  if (!options.ownButton) {
    onTitleButton((index) => {
      if (toValue(options.forbidden)) toast('此页面禁止分享')
      else if (index === 0) share.open()
    })
  }

  async function choose(tile: ShareTile) {
    if (sending) return
    sending = true
    share.shown = false
    const subject = chosen ?? toValue(ofPage)
    try {
      if ((tile === 'chat' || tile === 'moments') && !(await passWechat())) return
      rewardTap(page.path, subject)
      if (tile === 'picture') await options.makePicture?.(subject)
      else if (tile === 'save') await options.savePicture?.(subject)
      else await send(tile, subject)
    } finally {
      sending = false
    }
  }

  async function send(target: ShareTarget, subject: ShareSubject) {
    countShare(subject, toValue(options.pointsMember))
    const { picture, pictureToWecom } = subject
    const asPicture = picture && (target !== 'wecom' || pictureToWecom)
    // A share that was cancelled in the other app needs no words.
    await shareTo(target, asPicture ? { picture, name: '推荐学习' } : cardOf(subject, settings, userId())).catch(
      () => undefined,
    )
  }

  const share = shallowReactive<Share>({
    shown: false,
    get tiles() {
      return tilesOf(chosen ?? toValue(ofPage))
    },
    choose,
    close() {
      share.shown = false
    },
    open(subject) {
      chosen = subject
      const direct = toValue(options.direct)
      if (direct) void choose(direct)
      else share.shown = true
    },
  })
  return share
}
