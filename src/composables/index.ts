export { useAction, type Action } from './useAction'
export type { ReceiptCheck } from './submission/receiptCheck'
export { useSubmission, type Submission, type SubmissionOptions } from './useSubmission'
export { detectNewRow, useRowPrefetch } from './detectNewRow'
export { useDraft, type Draft } from './useDraft'
export { useSelectedDay } from './useSelectedDay'
export { useLeaveGuard } from './useLeaveGuard'
export { JUST_CHANGED_MS, useJustChanged } from './useJustChanged'
export { useCancelableTask } from './useCancelableTask'
export {
  throwIfTextRejected,
  useTextSubmission,
  type ServerDraft,
  type TextSubmission,
  type TextSubmissionOptions,
} from './useTextSubmission'
export { describeLoadError, toRequestError, useRequest, type RequestState } from './useRequest'
export { useLoadingOverlay, usePageInterval, usePageTimeout } from './pageTimers'
export { usePagedList, type PagedListOptions, type PagedListState, type PageRequest } from './usePagedList'
export { afterPaint, useHasPainted } from './afterPaint'
export { whilePageVisible } from './whilePageVisible'
export { debounce } from './debounce'
export { formatTimeLeft, secondsFromNow, splitDuration, useCountdown } from './useCountdown'
