/*
 * Keeps the comment or reply being written in a single `target`. `open` sets it once the checks
 * have passed, `sheet` derives from it what the box shows, and `close` or a successful send clears
 * it. The writer reads it through a getter, so it follows the current target.
 */
import { computed, shallowRef } from 'vue'
import { commentPlace, useCommentWriter, type CommentPlace } from '@/components/writing/useCommentWriter'
import { useAction } from '@/habits'
import { passBlacklist } from '@/services/posts/blacklist'
import { passGate } from '@/store/gate'
import { passMute } from '../people'
import type { Refusals } from './refusals'

export interface CommentTarget extends CommentPlace {
  placeholder: string
  /** The post asks for help. */
  isSeek?: boolean
  sent(text: string): unknown
}

/** Writing comments and replies on a page; `CommentBox` draws it. */
export function useCommenting(refusals: Pick<Refusals, 'toldOfRow'>, muted: () => unknown) {
  const target = shallowRef<CommentTarget>()
  const { writer, look } = useCommentWriter(() => target.value && commentPlace(target.value), {
    verb: '发送',
    refused: refusals.toldOfRow,
    done(text) {
      // Kept in `to` because the target is cleared before `sent` runs, which then finds the sheet
      // closed.
      const to = target.value!
      target.value = undefined
      to.sent(text)
    },
  })

  const open = useAction(async (wanted: CommentTarget) => {
    // Stops at the first check that fails, so the blacklist is only awaited after the other two.
    if (!passGate() || !passMute(muted()) || !(await passBlacklist())) return
    target.value = wanted
    void look()
  })
  const close = () => {
    target.value = undefined
  }

  /** For `<CommentBox v-bind="sheet" @close="close" />`. */
  const sheet = computed(() => ({
    show: Boolean(target.value),
    writer,
    title: target.value?.isSeek ? '帮助TA' : '评论',
    placeholder: target.value?.placeholder,
  }))
  return { sheet, open, close, writer }
}
