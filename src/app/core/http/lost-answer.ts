import { type Observable, catchError, throwError } from 'rxjs';
import { isRefusal } from './request-builder';

/** Tells a registration that was refused from one that has worked, but whose answer was lost. */
export class LostAnswer {
  private isPossible = false;

  /**
   * For `catchError`. After a lost answer the account may be there, and refuse the next try too: then `look` decides. Where that fails as
   * well, and after any other refusal, the registration has failed.
   */
  orFail<T>(look: () => Observable<T>): (error: unknown) => Observable<T> {
    return (error) => {
      const fail = () => throwError(() => error);
      this.isPossible ||= !isRefusal(error);
      return this.isPossible ? look().pipe(catchError(fail)) : fail();
    };
  }
}
