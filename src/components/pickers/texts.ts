import { registerTexts } from '@/i18n/translate'

registerTexts({
  // The marks after a number.
  calendarYear: ['年', '年', ''],
  calendarMonth: ['月', '月', ''],
  calendarDay: ['日', '日', ''],
  calendarHour: ['时', '時', ''],
  calendarMinute: ['分', '分', ''],
  // What a screen reader calls the columns.
  calendarYearColumn: ['年份', '年份', 'Year'],
  calendarMonthColumn: ['月份', '月份', 'Month'],
  calendarDayColumn: ['日期', '日期', 'Day'],
  calendarHourColumn: ['小时', '小時', 'Hour'],
  calendarMinuteColumn: ['分钟', '分鐘', 'Minute'],
})
