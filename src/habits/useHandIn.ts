import { isRefusal, RequestError, RESPONSE_CODE } from '@/apis/http'
import { digest } from '@/apis/signature'
import { usePage, type Page } from '@/navigation'
import { dialog, feedback } from '@/platform/feedback'
import { attemptAt, endAttempt, noteAttempt, type Attempt } from '@/services/attempts'
import { renewLogin } from '@/store/gate'
import { isLoggedIn } from '@/store/session'
import { withTimeout } from '@/utils/wait'
import { useAction, type Action, type ActionOptions } from './useAction'

export interface HandInOptions<T, R, B> extends Pick<ActionOptions<[T]>, 'untilGone' | 'row'> {
  /** Sends it. Whoever gives up waiting ends `signal`: pass it on to uploads and to the call. */
  send(what: T, signal: AbortSignal): Promise<R>
  /**
   * After a lost answer: whether the server has it, by the server's own records. Nothing where those can't tell;
   * then the member is asked before it goes out a second time.
   */
  arrived?(what: T, before: B): Promise<boolean | undefined>
  /** What `arrived` has to know of the time before: the newest id, a balance. */
  before?(what: T): B | Promise<B>
  /** The server has it. There is no `answer` where that was only found out. */
  done(what: T, answer?: R): unknown
  /** Whether a refusal says that the server has had this very thing all along ("已提交"). It may ask the server's records. */
  had?(refusal: RequestError, what: T): boolean | undefined | Promise<boolean | undefined>
  /** What a refusal leads to beside its words, such as marking the refused ones. */
  refused?(refusal: RequestError, what: T): unknown
  /**
   * Names the thing, such as `comment:12`: a doubt about it is then kept in storage, together with `what`, and outlasts
   * page and app. Without it the doubt ends with the page; phone numbers and the like need `secret` besides.
   */
  about?(what: T): string
  /**
   * It holds a phone number or the like. Storage sees only a print of the answered part, by which the same thing is
   * known again after the end of the app.
   */
  secret?(what: T): unknown
  /** There is only one, as with a profile: nobody is asked before it goes out again. */
  overwrites?: boolean
  /** What the sending is called; "提交" unless it says otherwise. */
  verb?: string
}

/** Answers true once the server has it. */
/** One that is handed in without any details takes no argument. */
export type HandIn<T> = Action<[void] extends [T] ? [what?: T] : [what: T], true>

/** How long the server is asked for an attempt whose answer was lost. */
const PATIENCE_MS = 10_000
/** Uploads and calls that hear of the end settle by themselves, and know best whether anything went out. */
const SETTLING_MS = 300

const words = (verb: string) => ({
  unsent: `网络异常，还没有${verb}成功，请再试一次`,
  unknown: `网络异常，暂时不知道是否${verb}成功，请稍后再试`,
  stopped: `已停止，还没有${verb}`,
  // It was out already, and a slow server may still take it in.
  unheard: `已停止等待，暂时还没有${verb}成功，请稍后再看看`,
})

const same = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)
const printOf = (what: unknown) => digest(JSON.stringify(what))

/**
 * Hands something in once, and the member knows it. Fast fingers, lost answers, second copies that the server refuses
 * and the back key are looked after here. In setup:
 *
 *     const publish = useHandIn({
 *       about: () => `comment:${postId}`,
 *       send: (text: string, signal) => postComment({ postId, content: text }, { signal }),
 *       ...newAmong({ shown: () => comments.rows.value, fetch, key, is: (row, text) => row.mine && row.text === text }),
 *       done: () => toast('发布成功'),
 *     })
 *
 * "失败" is left to the server's own refusals. What was typed stays until `done`.
 */
export function useHandIn<T = void, R = unknown, B = undefined>(options: HandInOptions<T, R, B>): HandIn<T> {
  const {
    send,
    arrived,
    before,
    done,
    had,
    refused,
    about,
    row,
    untilGone,
    secret,
    overwrites,
    verb = '提交',
  } = options
  const page = usePage()
  const say = words(verb)

  /** Secrets, which storage never sees. */
  const own = new Map<unknown, Attempt<T, B>>()
  function earlierOf(what: T): Attempt<T, B> | undefined {
    const held = own.get(row?.(what))
    if (held || !about) return held
    if (!secret) return attemptAt<T, B>(about(what))
    const kept = attemptAt<string, B>(about(what))
    return kept?.what === printOf(secret(what)) ? { ...kept, what } : undefined
  }
  async function note(what: T) {
    const attempt = { what, before: (await before?.(what)) as B, since: Date.now() }
    if (!about || secret) own.set(row?.(what), attempt)
    const forget = about && noteAttempt(about(what), secret ? { ...attempt, what: printOf(secret(what)) } : attempt)
    return {
      attempt,
      forget() {
        forget?.()
        own.delete(row?.(what))
      },
    }
  }
  function settled(what: T) {
    if (about) endAttempt(about(what))
    own.delete(row?.(what))
  }

  /** Whether the server has it; nothing where it can't tell. Fails where it can't be reached. */
  async function ask(attempt: Attempt<T, B>): Promise<boolean | undefined> {
    if (!arrived) return undefined
    try {
      return await withTimeout(
        arrived(attempt.what, attempt.before as B),
        PATIENCE_MS,
        new RequestError(say.unknown, { lost: true }),
      )
    } catch (error) {
      if (isRefusal(error)) return undefined
      throw error instanceof RequestError && error.handled ? error : new RequestError(say.unknown)
    }
  }

  /** The server has it, with or without an answer to show for it. */
  interface Taken {
    what: T
    answer?: R
  }
  function taken(what: T, answer?: R): Taken {
    settled(what)
    return { what, answer }
  }

  /** Clears up the attempt before. Answers nothing where `what` still has to go out. */
  async function clearUp(earlier: Attempt<T, B>, what: T): Promise<Taken | undefined> {
    const there = await ask(earlier)
    if (there === false) return undefined
    if (there && same(earlier.what, what)) return taken(what)
    const { confirmed } = await dialog({
      title: '温馨提示',
      text: there
        ? `刚才的内容已经${verb}成功，现在的内容有改动。要再${verb}一次吗？`
        : `上一次可能已经${verb}成功。请先查看一下，确定要再${verb}一次吗？`,
      confirmText: `再次${verb}`,
      showCancel: true,
    })
    if (confirmed) return undefined
    if (there) return taken(earlier.what)
    throw new RequestError('', { told: true })
  }

  async function handIn(what: T, stop: AbortController): Promise<Taken> {
    const earlier = overwrites ? undefined : earlierOf(what)
    const found = earlier && (await clearUp(earlier, what))
    if (found) return found
    const { attempt, forget } = await note(what)
    let answer: R
    try {
      answer = await untilStopped(send(what, stop.signal), stop.signal)
    } catch (error) {
      if (error instanceof RequestError && error.lost) {
        if (error.handled) throw error // the app as a whole is led elsewhere; the next try asks
        const there = await ask(attempt)
        if (there) return taken(what)
        throw new RequestError(there === false ? (stop.signal.aborted ? say.unheard : say.unsent) : say.unknown)
      }
      forget()
      // On its tabs iOS lets a guest browse on without a word, but here somebody waits for one.
      if (error instanceof RequestError && error.code === RESPONSE_CODE.UNAUTHORIZED && isLoggedIn()) void renewLogin()
      if (stop.signal.aborted) throw new RequestError(say.stopped)
      if (!isRefusal(error)) throw error
      if (await had?.(error, what)) {
        feedback.toast = undefined // the server's "no" would lie over our "yes"
        return taken(what)
      }
      await refused?.(error, what)
      throw error
    }
    return taken(what, answer)
  }

  return useAction(
    async (what: T) => {
      const stop = new AbortController()
      const release = holdPage(page, verb, stop)
      const { what: handedIn, answer } = await handIn(what, stop).finally(release)
      await done(handedIn, answer)
      return true
    },
    { untilGone, row },
  ) as unknown as HandIn<T>
}

/** The answer, or a lost one soon after the member has given up waiting. */
const untilStopped = <R>(work: Promise<R>, signal: AbortSignal): Promise<R> =>
  Promise.race([
    work,
    new Promise<never>((_, lost) =>
      signal.addEventListener('abort', () => setTimeout(() => lost(new RequestError('', { lost: true })), SETTLING_MS)),
    ),
  ])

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
  const hold = () => {
    if (!asking && !stop.signal.aborted) void ask()
    return true
  }
  page.backPress.push(hold)
  return () => {
    page.backPress.splice(page.backPress.indexOf(hold), 1)
    over()
  }
}
