export { useAction, type Action } from './useAction'
export { reason, useRecord, type RecordState } from './useRecord'
export { useCover, useLater, useTicker } from './later'
