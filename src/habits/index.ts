export { useAction, type Action } from './useAction'
export { reason, useRecord, type RecordState } from './useRecord'
export { useCover, useLater, useTicker } from './later'
export { usePaged, type Ask, type Paged, type PagedOptions, type PageOfRows } from './usePaged'
