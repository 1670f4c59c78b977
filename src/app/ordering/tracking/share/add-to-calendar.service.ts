import { Injectable, inject } from '@angular/core';
import dayjs from 'dayjs';
import { edition } from '../../../core/config/edition';
import { KolvexSdk } from '../../../core/platform/kolvex-sdk';
import { PlatformService } from '../../../core/platform/platform.service';
import { download } from './take-along';

/** On the device's clock, without a zone. */
const eventTime = (time: number) => dayjs(time).format('YYYYMMDD[T]HHmmss');

/** Puts an event into the guest's calendar. One without title or details is refused. */
@Injectable({ providedIn: 'root' })
export class AddToCalendarService {
  private readonly platformService = inject(PlatformService);

  addToCalendar(title: string, start: number, end: number, details: string, location = '', crm = ''): void {
    if (!title || !details) return;
    const dates = `${eventTime(start)}/${eventTime(end)}`;
    const query = Object.entries({
      action: 'TEMPLATE',
      text: title,
      dates,
      details,
      location,
      crm,
      trp: 'false',
    })
      .filter(([, value]) => value)
      .map(([name, value]) => `${name}=${encodeURIComponent(value)}`);
    const url = `${edition.hosts.calendar}/calendar/render?${query.join('&')}`;
    const { platformService } = this;
    if (platformService.isSDK() || platformService.isNative()) void KolvexSdk.openExternalUrl({ url });
    else platformService.openExternalLink(url);
  }

  downloadICSFileForIOS(
    uid: string,
    title: string,
    start: number,
    end: number,
    details: string,
    location = '',
    url = '',
  ): void {
    if (!title || !details) return;
    const stamp = eventTime(Date.now());
    const lines = [
      'BEGIN:VCALENDAR',
      'VERSION:2.0',
      'PRODID:-//Our Company//NONSGML v1.0//EN',
      'BEGIN:VEVENT',
      `UID:${uid}`,
      `DTSTAMP:${stamp}`,
      `DTSTART:${eventTime(start)}`,
      `DTEND:${eventTime(end)}`,
      ...(location ? [`LOCATION:${location.replaceAll(',', ' ')}`] : []),
      `SUMMARY:${title}`,
      `DESCRIPTION:${details}`,
      ...(url ? [`URL:${url}`] : []),
      'END:VEVENT',
      'END:VCALENDAR',
    ];
    // A break inside a value would begin a line of its own.
    const text = lines.map((line) => line.replace(/\r\n|[\r\n]/g, '\\n')).join('\r\n');
    download(
      `data:text/calendar;charset=utf8,${encodeURIComponent(text)}`,
      `newEvent_${stamp}.ics`,
      '_BLANK',
    );
  }
}
