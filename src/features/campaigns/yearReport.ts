import { getYearReport } from '@/apis/campaigns'

export const REPORT_YEAR = 2024

/** The id under which the server stores the title and the picture for sharing the report. */
export const REPORT_SHARE_TYPE = 25

/** The page that creates the picture for sharing. */
export const REPORT_SHARE_PAGE = '/pages/home/shareAnnualReport/ShareAnnualReport'

export const loadYearReport = () => getYearReport({ year: REPORT_YEAR })
