// Loading
export { useRequest, type RequestState } from './useRequest'
export { usePagedList, type PagedListOptions, type PagedListState, type PageRequest } from './usePagedList'
export { describeLoadError, toRequestError } from './loadErrors'
export { onLogin } from './onLogin'

// Submitting what the user has filled in
export { useAction, type Action } from './useAction'
export { useSubmission, type Submission, type SubmissionOptions } from './useSubmission'
export { useTextSubmission, type TextSubmission, type TextSubmissionOptions } from './useTextSubmission'
export type { LostResponseCheck } from './submission/lostResponseCheck'
export { createNewRowCheck } from './createNewRowCheck'
export { useRowPrefetch } from './submission/useRowPrefetch'
export type { RejectedText } from './textSubmission/useRejectedText'
export { throwIfTextRejected } from './textSubmission/throwIfTextRejected'
export type { ServerDraft } from './textSubmission/useServerDraft'
export { useDraft, type Draft } from './useDraft'
export { useLeaveGuard } from './useLeaveGuard'
export { useReturnChoice } from './useReturnChoice'
export { useCancelableTask } from './useCancelableTask'
export { useLoadingOverlay } from './useLoadingOverlay'

// Time and visibility
export { useSelectedDay } from './useSelectedDay'
export { formatTimeLeft, secondsFromNow, splitDuration, useCountdown } from './useCountdown'
export { JUST_CHANGED_MS, useJustChanged } from './useJustChanged'
export { useHasUserLeft } from './useHasUserLeft'
export { usePageInterval, usePageTimeout, useRunWhenOnTop } from './pageTimers'
export { runAfterPaint, useHasPainted } from './runAfterPaint'
export { runWhilePageVisible } from './runWhilePageVisible'
export { debounce } from './debounce'

// The back key
export { closeOnBackPress } from './closeOnBackPress'
