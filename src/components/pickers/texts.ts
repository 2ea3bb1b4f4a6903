import { textsOf } from '@/i18n/translate'

export const calendarText = textsOf('mobile.calendar', {
  // Units behind the numbers.
  Year: ['年', '年', ''],
  Month: ['月', '月', ''],
  Day: ['日', '日', ''],
  Hour: ['时', '時', ''],
  Minute: ['分', '分', ''],
  // Names of the columns for screen readers.
  YearColumn: ['年份', '年份', 'Year'],
  MonthColumn: ['月份', '月份', 'Month'],
  DayColumn: ['日期', '日期', 'Day'],
  HourColumn: ['小时', '小時', 'Hour'],
  MinuteColumn: ['分钟', '分鐘', 'Minute'],
})
