import { watch } from 'vue'
import { isRefusal, RequestError, tellIfWordless } from '@/apis/http'
import { onReturn, usePage, type Page } from '@/navigation'
import { dialog, feedback, toast } from '@/platform/feedback'
import { doubtAbout, type Attempt, type Doubt } from '@/services/attempts'
import { isLoggedIn, userId } from '@/store/session'
import { withTimeout } from '@/utils/wait'
import { useAction, type Action, type ActionOptions } from './useAction'

export interface HandInOptions<T, R, B> extends Pick<ActionOptions<[T]>, 'untilGone' | 'row'> {
  /**
   * Sends `what`, which holds all that goes out: by it the very same thing is known again at the next try. Whoever gives
   * up waiting ends `signal`: pass it on to uploads and to the call.
   */
  send(what: T, signal: AbortSignal): Promise<R>
  /**
   * Whether the server has this very thing, by its own records. Nothing where those can't tell; then the member is asked
   * before it goes out a second time.
   */
  arrived?(what: T, before: B | undefined, since?: number): Promise<boolean | undefined>
  /** What `arrived` has to know of the time before: the newest id, a balance. Where it can't be had, `what` goes out all the same. */
  before?(what: T): B | undefined | Promise<B | undefined>
  /** The server has it. There is no `answer` where that was only found out. */
  done(what: T, answer?: R): unknown
  /** What a refusal leads to beside its words: marking the refused ones, showing what stands on the server. */
  refused?(refusal: RequestError, what: T): unknown
  /** There can be only one, as with a profile: the server replaces the one before, or refuses a second. Nobody is asked before it goes out again. */
  single?: boolean | (() => boolean)
  /**
   * The one before turns out to have arrived: what of this one is still to go out? A correction goes as it is where it
   * changes what stands there, a list without what has left it. Without this the member is asked.
   */
  remains?(what: T): T | undefined
  /** What it is written in, if that outlasts page and app. The doubt does so too then, so keep phone numbers and the like out of `what`. */
  box?: Box<T>
  /** What the sending is called; "提交" unless it says otherwise. */
  verb?: string
}

interface Box<T> {
  /** Such as `comment:12`; nothing while it is closed. */
  name(): string | undefined
  /** The server has `what`: it leaves the box. What was written since stays. */
  empty(what: T): unknown
}

/** Answers true once the server has it. One that is handed in without any details takes no argument. */
export type HandIn<T> = Action<[void] extends [T] ? [what?: T] : [what: T], true> & {
  /**
   * Clears up what is in doubt, so that the next tap is a new thing. A box does so by itself whenever it is seen again;
   * what can be done twice by the same tap needs it too.
   */
  look(): Promise<void>
}

/** How long the server is asked for an attempt whose answer was lost. */
const PATIENCE_MS = 10_000
/** Nobody waits longer for what is only of use if the answer gets lost. */
const LOOK_MS = 3000
/** Uploads and calls that hear of the end settle by themselves, and know best whether anything went out. */
const SETTLING_MS = 300
/** A slow server may take in what nobody waits for any more. */
const TAKEN_IN_MS = 60_000
/** By then newer rows may have pushed it off the first page, which is all that is looked at. */
const IN_SIGHT_MS = 24 * 3600_000

/** The server's records don't show it, and it may have arrived all the same. */
const mayBeOverlooked = ({ since, stopped = 0 }: Attempt, again: boolean) =>
  (again && Date.now() - since > IN_SIGHT_MS) || Date.now() - stopped < TAKEN_IN_MS

const words = (verb: string) => ({
  unsent: `网络异常，还没有${verb}成功，请再试一次`,
  unknown: `网络异常，暂时不知道是否${verb}成功，请稍后再试`,
  stopped: `已停止，还没有${verb}`,
  // It was out already, and a slow server may still take it in.
  unheard: `已停止等待，暂时还没有${verb}成功，请稍后再看看`,
  arrivedBefore: `上一次已经${verb}成功`,
  mayHaveArrived: `上一次可能已经${verb}成功，请先查看一下`,
})

export const same = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/**
 * Hands something in once, and the member knows it. Fast fingers, lost answers, second copies that the server refuses
 * and the back key are looked after here. In setup:
 *
 *     const publish = useHandIn({
 *       box: { name: () => `comment:${postId}`, empty: (text) => taken('done', text) },
 *       send: (text: string, signal) => postComment({ postId, content: text }, { signal }),
 *       ...newAmong({ shown: () => comments.rows.value, fetch, key, is: (row, text) => row.mine && row.text === text }),
 *       done: () => toast('发布成功'),
 *     })
 *
 * After a lost answer the thing is in doubt. The same thing then goes out again only if the server doesn't have it; of
 * another one the member is asked, and "取消" sends nothing. "失败" is left to the server's own refusals.
 */
export function useHandIn<T = void, R = unknown, B = undefined>(options: HandInOptions<T, R, B>): HandIn<T> {
  const { send, arrived, before, done, refused, single, remains, box, row, untilGone, verb = '提交' } = options
  const page = usePage()
  const say = words(verb)

  /** What has no box is in doubt as long as its page lives; by its row. */
  const unboxed = new Map<unknown, Attempt<T, B>>()
  const unboxedDoubt = (key: unknown): Doubt<T, B> => ({
    get: () => unboxed.get(key),
    set: (attempt) => void unboxed.set(key, attempt),
    clear: () => void unboxed.delete(key),
  })
  function doubtOf(what: T) {
    const name = box?.name()
    return name === undefined ? unboxedDoubt(row?.(what)) : doubtAbout<T, B>(name)
  }
  function allDoubts() {
    const name = box?.name()
    return name === undefined ? [...unboxed.keys()].map(unboxedDoubt) : [doubtAbout<T, B>(name)]
  }

  /**
   * The server has `what`: it leaves its box, and the doubt goes with it. A box that was closed too early keeps both, and
   * lets go of them when it is seen again.
   */
  async function settle(doubt: Doubt<T, B>, what: T): Promise<boolean> {
    if (box?.name() !== doubt.name) return false
    doubt.clear()
    await box?.empty(what)
    return true
  }

  /** Whether the server has it; nothing where that can't be learned. */
  async function ask(attempt: Attempt<T, B>, again = true): Promise<boolean | undefined> {
    const { what, before, since } = attempt
    try {
      const looked = Promise.resolve(arrived?.(what, before, since))
      const there = await withTimeout(looked, PATIENCE_MS, new Error(say.unknown))
      return there || !mayBeOverlooked(attempt, again) ? there : undefined
    } catch (error) {
      if (error instanceof RequestError && error.handled) throw error // the app as a whole is led elsewhere
      return undefined
    }
  }

  async function lookBefore(what: T): Promise<B | undefined> {
    try {
      return await withTimeout(Promise.resolve(before?.(what)), LOOK_MS, new Error(say.unknown))
    } catch {
      return undefined
    }
  }

  /** Nothing goes out unless the member says so. */
  async function confirmAnother(there: boolean | undefined, signal: AbortSignal) {
    const { confirmed } = await dialog({
      title: '温馨提示',
      text: `${there ? say.arrivedBefore : say.mayHaveArrived}。要再${verb}一次吗？`,
      confirmText: `再次${verb}`,
      showCancel: true,
      until: new Promise((over) => signal.addEventListener('abort', over)),
    })
    if (!confirmed) throw new RequestError('', { told: true })
  }

  /** Answers what the server says, if it says anything. Fails unless the server has `what`. */
  async function handIn(what: T, doubt: Doubt<T, B>, signal: AbortSignal): Promise<R | undefined> {
    const next = <S>(step: () => S | Promise<S>) => untilStopped(step, signal)
    const earlier = doubt.get()
    const again = earlier && same(earlier.what, what)
    if (earlier) feedback.toast = undefined // the words about it would lie over what comes now
    const only = typeof single === 'function' ? single() : single
    let unclear = false
    if (earlier && (again || !only)) {
      const there = await next(() => ask(earlier, again))
      if (there && again) return undefined
      if (there && remains && (await settle(doubt, earlier.what))) {
        const rest = remains(what)
        return rest === undefined ? undefined : handIn(rest, doubt, signal)
      }
      if (there !== false && !only) {
        await next(() => confirmAnother(there, signal))
        unclear = !there
      }
    }
    // After one that may be there, nobody can tell which of the two has arrived.
    const known = unclear ? undefined : await next(() => lookBefore(what))
    const attempt = { what, before: known, since: Date.now() }
    try {
      return await next(() => {
        doubt.set(attempt)
        return send(what, signal)
      })
    } catch (error) {
      if (error instanceof RequestError && error.lost) {
        if (error.handled) throw error // the next try asks
        const there = await next(() => ask(attempt))
        if (there) return undefined
        throw new RequestError(there === false ? say.unsent : say.unknown)
      }
      if (earlier) doubt.set(earlier)
      else doubt.clear()
      if (!isRefusal(error)) throw error
      // A refused second copy says that the first has arrived, if the server's records agree.
      const there = again ? await next(() => ask(earlier)) : undefined
      if (there) {
        feedback.toast = undefined // the server's "no" would lie over our "yes"
        return undefined
      }
      if (there === false) doubt.clear()
      tellIfWordless(error)
      await next(() => refused?.(error, what))
      throw error
    }
  }

  const action = useAction(
    async (what: T) => {
      const stop = new AbortController()
      const release = holdPage(page, verb, stop)
      const doubt = doubtOf(what)
      const author = userId()
      const letGo = watch(userId, () => isAnother(author) && stop.abort(), { flush: 'sync' })
      const answer = await handIn(what, doubt, stop.signal)
        .catch((error) => {
          if (!stop.signal.aborted) throw error
          const left = doubt.get()
          if (left) doubt.set({ ...left, stopped: Date.now() })
          throw new RequestError(left ? say.unheard : say.stopped, { told: isAnother(author) })
        })
        .finally(release)
        .finally(letGo)
      await settle(doubt, what)
      await done(what, answer)
      return true
    },
    { untilGone, row },
  )

  async function look() {
    await null // in setup, what `arrived` needs may be declared further down
    if (action.running.value || !isLoggedIn()) return
    for (const doubt of allDoubts()) {
      const earlier = doubt.get()
      const there = earlier && (await ask(earlier).catch(() => undefined))
      if (!there || page.view.gone || doubt.get()?.since !== earlier.since) continue
      if (await settle(doubt, earlier.what)) toast(say.arrivedBefore)
    }
  }
  if (box) {
    watch(box.name, look, { immediate: true })
    onReturn(look)
  }

  return Object.assign(action, { look }) as unknown as HandIn<T>
}

/**
 * One step on the way. None begins once the member has given up waiting, and the one that is under way then soon fails like
 * a lost answer.
 */
async function untilStopped<S>(step: () => S | Promise<S>, signal: AbortSignal): Promise<S> {
  const lost = new RequestError('', { lost: true })
  if (signal.aborted) throw lost
  const stopped = new Promise<never>((_, fail) =>
    signal.addEventListener('abort', () => setTimeout(fail, SETTLING_MS, lost)),
  )
  return Promise.race([step(), stopped])
}

/** The author's login may end on the way. What is left to send must not go out under the next member's name. */
const isAnother = (author?: number) => author !== undefined && userId() !== undefined && userId() !== author

/** The back key asks while something is on its way: nobody leaves a page whose text comes through behind their back. */
export function holdPage(page: Page, verb: string, stop: AbortController): () => void {
  let over = () => {}
  const settled = new Promise<void>((resolve) => {
    over = resolve
  })
  let asking = false
  async function ask() {
    asking = true
    const { confirmed } = await dialog({
      title: `正在${verb}`,
      text: `现在离开会停止${verb}，内容会留在这里`,
      confirmText: `停止${verb}`,
      cancelText: '继续等待',
      showCancel: true,
      prefersCancel: true,
      until: settled,
    })
    asking = false
    if (confirmed) stop.abort()
  }
  function hold() {
    if (stop.signal.aborted) return false // they have said that they want to leave
    if (!asking) void ask()
    return true
  }
  page.backPress.push(hold)
  return () => {
    page.backPress.splice(page.backPress.indexOf(hold), 1)
    over()
  }
}
