/** What a moderator can do with the check-ins in a plan's log. */

import { expect, test } from 'vitest'
import { POST_STATUS } from '@/apis/records/circle'
import type { PlanCheckIn } from '@/apis/records/plans'
import { getEntryActions } from '@/features/plans/log/useLogActions'
import type { ModerationAction } from '@/services/posts/moderation'

/** A check-in that was posted to the circle, as a moderator sees it. */
const ENTRY_FOR_MODERATOR: PlanCheckIn = { id: 1, adminIdentity: true }

// In the entry, `picked` tells whether the post is featured. The action that hides a post is called `shield`.
test.each<{ title: string; entry: Partial<PlanCheckIn>; expected: ModerationAction[] }>([
  {
    title: 'nothing to users who are not moderators',
    entry: { adminIdentity: false, picked: 0, postStatus: POST_STATUS.NORMAL },
    expected: [],
  },
  {
    title: 'only to hide the post, if it is about a personal plan',
    // The server only sends a `goalId` for these posts.
    entry: { goalId: 3, picked: 0, postStatus: POST_STATUS.NORMAL },
    expected: ['shield'],
  },
  {
    title: 'to pin, feature and hide an ordinary post',
    // The server may send these codes as texts.
    entry: { picked: '0', postStatus: String(POST_STATUS.NORMAL) },
    expected: ['pin', 'feature', 'shield'],
  },
  {
    title: 'to unpin, unfeature and hide a pinned and featured post',
    entry: { picked: 1, postStatus: POST_STATUS.PINNED_IN_CIRCLE },
    expected: ['unpin', 'unfeature', 'shield'],
  },
  {
    title: 'nothing for a post that is already hidden',
    entry: { picked: 0, postStatus: POST_STATUS.HIDDEN },
    expected: [],
  },
])("the menu of a check-in in a plan's log offers $title", ({ entry, expected }) => {
  expect(getEntryActions({ ...ENTRY_FOR_MODERATOR, ...entry })).toEqual(expected)
})
