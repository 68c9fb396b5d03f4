import { computed, ref, shallowRef, watch, type Ref } from 'vue'
import { RequestError, required, RESPONSE_CODE } from '@/apis/http'
import type { TextVerdict } from '@/apis/records/common'
import { onReturn } from '@/navigation'
import { toast } from '@/platform/feedback'
import { isLoggedIn } from '@/store/session'
import { sameWords } from '@/utils/text'
import { useAction, type Action } from './useAction'
import { useDraft, type Draft } from './useDraft'
import { same, useHandIn, type HandInOptions } from './useHandIn'
import { useRecord, type RecordState } from './useRecord'

/** The draft that the server keeps of a text, with the words for which it refused it. */
export interface Staged {
  text?: string
  words?: string[] | null
  /** Goes back with the text, where the server has numbered it. */
  id?: number
}

export interface WriterOptions<R, B> extends Omit<HandInOptions<string, R, B>, 'box' | 'row'> {
  /** Names what is written about, such as `comment:12`; nothing while no box is open. */
  about(): string | undefined
  /** What goes out with the text: pictures, a forum. Other pictures make another post, also under the same words. */
  beside?: { chosen(): unknown; clear(): void }
  staged?(): Promise<Staged | null | undefined>
  /** Why the text can't go yet, in words for the member. */
  hindrance?(text: string): string | undefined
  /** Puts the text into the server's draft; an empty one throws that draft away. */
  save?(text: string): Promise<unknown>
  /** After `kept` was saved as the draft; without it "草稿保存成功" is all. */
  saved?(kept: string): unknown
}

export interface Writer extends Pick<Draft<string>, 'offered' | 'swap' | 'dismiss' | 'unkept' | 'clear'> {
  text: Ref<string>
  /** The text that was refused, and why. `TextBox` shows both. */
  refused: Ref<{ text: string; words?: string[] | null } | undefined>
  staged: RecordState<Staged>
  /** Hands in what stands in the box. */
  submit: Action<[], true | undefined>
  save: Action<[], unknown>
  /** On its way, or gone. */
  locked: Readonly<Ref<boolean>>
}

interface Written {
  text: string
  beside?: unknown
}

/** For servers that answer a refused text with a verdict in place of a refusal. */
const refusedFor = (words?: string[] | null) =>
  new RequestError('该内容含有敏感词', { code: RESPONSE_CODE.REFUSED_WORDS, data: { words } })
export function passVerdict(verdict?: TextVerdict | null) {
  if (!required(verdict?.state)) throw refusedFor(verdict?.sensitiveWord)
}

/**
 * One text on its way to a server that may refuse it: what is typed stays on the phone, the server's draft is met
 * and never overwrites it, refused words are shown, and it arrives once (see `useHandIn`).
 */
export function useWriter<R = unknown, B = undefined>(options: WriterOptions<R, B>): Writer {
  const { about, beside, staged: fetchStaged, hindrance, save: stage, saved } = options
  const draft = useDraft(about, () => '')
  const { value: text, offered, swap, dismiss, unkept, clear, taken, meet } = draft
  const refused = shallowRef<{ text: string; words?: string[] | null }>()
  const gone = ref(false)
  /** While a page waits to be left, a second tap saves only what has changed. */
  let kept: string | undefined

  const staged = useRecord<Staged>(async () => (await fetchStaged?.()) ?? {}, { now: false })
  /** Another phone may have saved a draft since. */
  async function meetStaged() {
    if (fetchStaged && about() !== undefined) await staged.reload()
  }
  async function open() {
    refused.value = undefined
    gone.value = false
    staged.forget()
    await meetStaged()
  }
  function showWords({ text: kept = '', words }: Staged) {
    if (words?.length && sameWords(kept, text.value)) refused.value = { text: text.value, words }
  }
  watch(
    staged.data, // also after a retry or a login
    (found, before) => {
      if (!found) return
      meet(found.text ?? '')
      if (!same(found, before)) showWords(found) // somebody may be mending them since
      if (found.text !== kept) kept = undefined
    },
    { flush: 'sync' },
  )
  watch(about, open, { immediate: true })
  // To ask without a login would lay the login page over what a guest writes.
  onReturn(() => !isLoggedIn() || locked.value || save.running.value || meetStaged())

  /** The refused text is the server's draft now. A server that only says no names the words there. */
  async function explain(refusal: RequestError, sent: string) {
    if (refusal.code !== RESPONSE_CODE.REFUSED_WORDS) return
    const { words } = (refusal.data ?? {}) as { words?: string[] }
    if (words) refused.value = { text: sent, words }
    const kept = fetchStaged && (await staged.reload())
    refused.value = { text: sent, words: words ?? kept?.words }
  }

  const { verb, untilGone, single, before, arrived } = options
  const nothingChosen = beside?.chosen()
  const handIn = useHandIn<Written, R, B>({
    verb,
    untilGone,
    single,
    box: {
      name: about,
      empty({ text: sent, beside: sentBeside }) {
        const chosen = beside?.chosen()
        // The same words with other pictures are another post.
        if (!same(chosen, sentBeside) && !same(chosen, nothingChosen)) return
        refused.value = undefined
        staged.forget() // its number belongs to what is out now
        taken('done', sent)
        beside?.clear()
      },
    },
    before: before && (({ text: sent }) => before(sent)),
    arrived: arrived && (({ text: sent }, ...known) => arrived(sent, ...known)),
    send: ({ text: sent }, signal) => options.send(sent, signal),
    async refused(refusal, { text: sent }) {
      await options.refused?.(refusal, sent)
      await explain(refusal, sent)
    },
    done({ text: sent }, answer) {
      gone.value = Boolean(untilGone)
      return options.done(sent, answer)
    },
  })

  const submit = useAction(async () => {
    const sent = text.value.trim()
    const why = hindrance?.(sent)
    if (why) return void toast(why)
    return handIn({ text: sent, beside: beside?.chosen() })
  })
  const save = useAction(async () => {
    const sent = text.value.trim()
    if (sent === kept) return
    const other = offered.value
    await meetStaged()
    const filled = !sent && text.value.trim()
    if (filled || offered.value !== other) return void toast('别处保存了新的草稿，请核对后再保存')
    try {
      await stage?.(sent)
    } catch (error) {
      if (error instanceof RequestError) await explain(error, sent)
      throw error
    }
    taken('draft', sent)
    if (!sent) refused.value = undefined
    kept = sent
    if (!saved) toast('草稿保存成功')
    else await saved(sent)
  })

  const locked = computed(() => submit.running.value || gone.value)
  return { text, refused, offered, swap, dismiss, unkept, clear, staged, submit, save, locked }
}
