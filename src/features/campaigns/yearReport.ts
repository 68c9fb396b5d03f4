import { getYearReport } from '@/apis/study'

export const REPORT_YEAR = 2024
/** The server's code for what is shared. */
export const REPORT_SHARE_TYPE = 25
export const REPORT_SHARE_PAGE = '/pages/home/shareAnnualReport/ShareAnnualReport'

export const loadYearReport = () => getYearReport({ year: REPORT_YEAR })
